#pragma once

#include "lib/system/transition_manager.h"
#include "lib/ui/popup_controller.h"

namespace lib {

// Dims the screen, whatever shape its window takes. Nothing beneath it can be touched, nor goes on being held.
platform::Ref<platform::Rect> addVeil(platform::Group* group, double dimming = 0.5);

struct PopupOptions {
    TransitionManager* transMgr = nullptr;  // that of the screen with which it ends; else it moves by its own
    double dimming = 0.5;
    double scale = 1;  // of the open panel
    std::function<void()> onShown;
};

// A panel over the dimmed screen. Whoever makes it puts it onto the screen and opens it.
class Popup : public platform::Group {
    TransitionManager own;

public:
    explicit Popup(PopupOptions options);
    Popup() : Popup(PopupOptions()) {}

    void popup(PopupOpening opening = {}) { controller.popup(std::move(opening)); }
    void popupFrom(platform::Point place);        // on the screen; it closes to the same
    void close(std::function<void()> then = {});  // `then` comes when it is gone

    TransitionManager& transMgr;
    const platform::Ref<platform::Rect> veil;
    const platform::Ref<platform::Group> selectGroup;  // the panel. Its middle is that of the screen
    PopupController controller;                        // made last: it remembers how the panel stands
};

}  // namespace lib
