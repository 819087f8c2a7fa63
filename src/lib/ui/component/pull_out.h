#pragma once

#include <functional>

#include "lib/ui/component.h"

namespace lib {

// A cell of a strip waits until the finger shows what it wants: pulled out of the strip, it asks `onDragUp` to take the
// finger over; moved any other way, the finger goes to the strip beneath, which scrolls.
class PullOut : public Component {
public:
    static constexpr double shortPull = 25;  // is enough where nothing scrolls
    struct Params {
        std::function<bool(platform::TouchEvent&)> onDragUp;  // true: it has taken the finger
        std::function<void()> onTouch;                        // a finger came down
        std::function<bool()> isStripFixed;                   // it doesn't scroll: every way out counts
    };

    bool touch(platform::TouchEvent& event);
    void enable() override;
    void disable() override;

protected:
    // Angles as on screen: 0 right, -90 up.
    struct Gesture {
        double distance;
        double fromAngle;
        double toAngle;
    };
    PullOut(platform::DisplayObject* target, Params params, Gesture gesture);

private:
    Params params;
    Gesture gesture;
};

}  // namespace lib
