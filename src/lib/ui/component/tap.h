#pragma once

#include <functional>
#include <unordered_map>

#include "lib/ui/component.h"
#include "lib/ui/handlers.h"

namespace lib {

// A tap on a cell of a strip. It never takes the touch, so the strip goes on scrolling; the tap is given up as soon as
// the strip has carried the cell away from under the finger.
class Tap : public Component {
public:
    struct Params {
        Size region{60, 60};  // the cell may move by half of it
        std::function<void(Tap&)> onTapBegan, onTapEnded, onTapCancelled;
    };
    Tap(platform::DisplayObject* target, Params params);

    Handlers<Tap&> onTapBegan, onTapEnded, onTapCancelled;

    bool touch(platform::TouchEvent& event);
    void enable() override;
    void disable() override;

    // A tap ends where its finger is lifted. Whoever has taken a finger that may have begun on a cell, and has not
    // carried it elsewhere, tells so here.
    static void touchHasEnded(platform::TouchId id);

private:
    void check();  // every frame: is the cell still where it was?
    bool isInPlace(platform::Point before) const;
    void follow(platform::TouchId id);
    void forget(platform::TouchId id);

    Size region;
    std::unordered_map<platform::TouchId, platform::Point> fingers;  // where the cell was when each came down
};

}  // namespace lib
