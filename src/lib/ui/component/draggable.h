#pragma once

#include <functional>

#include "lib/ui/component.h"

namespace lib {

// One finger drags the target. Every event carries the step in `dx`, `dy`, in the coordinates of the target's parent.
class Draggable : public Component {
public:
    using Handler = std::function<void(platform::TouchEvent&)>;
    struct Params {
        platform::DisplayObject* touch = nullptr;  // what the finger must land on; default: the target
        Handler onBegan, onMoved, onEnded, onCancelled;
        std::function<bool(const platform::TouchEvent&)> touchCheck;  // may refuse a "began"
        bool autoMove = true;  // off: onMoved moves what it likes
    };
    Draggable(platform::DisplayObject* target, Params params);

    // May be fed: a copy of a live finger's event with phase "began" takes the finger over.
    bool touch(platform::TouchEvent& event);
    void cancel();
    void enable() override;
    void disable() override;

private:
    Params params;
    platform::Weak<platform::DisplayObject> touchObject;
    platform::TouchId id = platform::noTouch;
    platform::Point last;
    bool isFocus = false;
};

}  // namespace lib
