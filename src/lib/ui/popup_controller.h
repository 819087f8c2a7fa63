#pragma once

#include <functional>
#include <optional>

#include "platform/display/shapes.h"
#include "platform/display/transition.h"

namespace lib {

class TransitionManager;

struct PopupOpening {
    std::optional<double> x, y, scale;  // where it comes from; with all three, it closes to the same place
    double time = 250;
    platform::Easing easing = nullptr;  // each way of moving has its own
    std::function<void()> callback;
};

// Lets a popup open and close. The popup is a group whose first child is its dimming background; the panel is the child
// that grows and shrinks. While it moves, nothing in it can be touched. Whoever makes the popup holds the controller
// (as a member of the popup, as a rule) and removes the popup when onClose calls back.
class PopupController {
public:
    PopupController(TransitionManager& transMgr, platform::Group* popup, platform::DisplayObject* panel,
                    std::function<void()> onShown = nullptr);

    // Where the panel comes from and goes to, and how it stands when it is open.
    struct Transforms {
        double x, y;
        double xScale = 0.01, yScale = 0.01;
        double initScaleX, initScaleY;
    } transforms;

    void popup(PopupOpening opening = {});   // grows
    void moveIn(PopupOpening opening = {});  // slides, without growing
    void onClose(std::function<void()> callback, platform::Easing easing = nullptr);  // shrinks and fades
    void resetTransforms();  // ready to open again after a close

    void stopReceiveTouchEvent(bool on);  // a shield over the whole popup. Fingers that are down let go

private:
    platform::DisplayObject* background() const;
    void shown(const std::function<void()>& callback);

    TransitionManager& transMgr;
    platform::Weak<platform::Group> group;
    platform::Weak<platform::DisplayObject> panel;
    std::function<void()> whenShown;
    platform::Ref<platform::Rect> topBlocker;
};

}  // namespace lib
