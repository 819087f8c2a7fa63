#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "lib/ui/component.h"
#include "platform/display/shapes.h"

namespace lib::ui {

// A row of buttons of which one is chosen, and looks different. Places count from 0.
class ButtonBar : public platform::Group {
public:
    struct Entry {
        double x = 0, y = 0;
        std::string defaultImage, overImage;           // waiting, chosen
        std::vector<std::string> defaultMembers, overMembers;  // further pictures of each
        double offsetX = 0, offsetY = 0;               // by which the chosen look is shifted
        std::optional<platform::Color> color;
        bool selected = false;
        bool normalTouchBounds = false;                // no touch area beyond the pictures
        std::function<void(platform::TouchEvent&)> onPress;
    };
    // In a table view the finger stays free, so that what lies beneath can scroll with it.
    enum class Mode { buttons, tableView };
    explicit ButtonBar(const std::vector<Entry>& entries, Mode mode = Mode::buttons);

    int current() const { return chosen; }  // -1 = none
    void selectById(int id);
    void selectAgain();     // the chosen one is pressed once more
    void clearCurrent() { selectById(-1); }
    void resetTableView() { selectById(chosenAtFirst); }
    void scaleChildren(double factor);  // each about its own place

private:
    struct Button {
        platform::Ref<platform::Group> place, waiting, over;
        std::function<void(platform::TouchEvent&)> onPress;
    };
    void add(const Entry& entry, Mode mode);

    std::vector<Button> buttons;
    int chosen = -1, chosenAtFirst = -1;
};

platform::Ref<ButtonBar> newButtonBar(const std::vector<ButtonBar::Entry>& entries,
                                      ButtonBar::Mode mode = ButtonBar::Mode::buttons,
                                      platform::Group* parent = nullptr);

}  // namespace lib::ui
