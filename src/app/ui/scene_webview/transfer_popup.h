#pragma once

#include <functional>
#include <optional>
#include <string>

#include "lib/ui/popup.h"
#include "lib/ui/ui.h"

namespace app {

class MyScene;

// A chosen machine, come nearer: it can be fetched or sent. While that goes on, nothing on the screen can be touched.
class TransferPopup : public lib::Popup {
public:
    enum class Way { fetch, send };
    struct Place {
        double x, y, scale;
    };
    // It comes out of a card of this size, whose picture it shows. The action ends with close().
    TransferPopup(MyScene& scene, Way way, platform::Texture* picture, const platform::Bounds& card,
                  std::function<void()> action);

    void open();
    void close(std::optional<Place> target = {});  // back to its card, unless it is to go elsewhere

private:
    void addButton(const std::string& name, const std::string& image, double overScale, platform::Point at,
                   std::function<void()> act);
    void hideButtons();
    void act();

    MyScene& scene;
    std::function<void()> action;
    Place card;
    platform::Ref<platform::Rect> upperVeil;  // over the panel, while something is fetched or sent
    std::vector<platform::Ref<lib::ui::ImageButton>> buttons;
};

}  // namespace app
