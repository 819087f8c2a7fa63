#pragma once

#include <functional>

#include "lib/ui/component.h"
#include "lib/ui/handlers.h"
#include "platform/timer.h"

namespace lib {

// A tap on a cell of a strip. It never takes the touch, so the strip goes on scrolling; the tap is given up as soon as the
// strip has carried the cell away from under the finger.
class Tap : public Component {
public:
    struct Params {
        Size region{60, 60};  // the cell may move by half of it
        std::function<void(Tap&)> onTapBegan, onTapEnded, onTapCancelled;
    };
    Tap(platform::DisplayObject* target, Params params);

    Handlers<Tap&> onTapBegan, onTapEnded, onTapCancelled;

    void enable() override;
    void disable() override;

    // Whoever follows a finger that began on a cell tells here that it has been lifted.
    static void touchHasEnded(platform::TouchId id);

protected:
    ~Tap() override;

private:
    bool touch(platform::TouchEvent& event);
    void poll(platform::TouchId id, platform::Point finger, platform::Point offset, platform::Timer& timer);

    Size region;
    std::vector<platform::TimerRef> polls;
};

}  // namespace lib
