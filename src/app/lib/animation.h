#pragma once

#include <functional>
#include <vector>

#include "platform/display/display.h"

namespace lib {
class TransitionManager;
}

namespace app {

// An endless pulse around the object's present scale. It ends with the object, and with the manager's transitions.
void breath(platform::DisplayObject* object, double time, double delta, lib::TransitionManager* manager = nullptr);

// Fades it in and out so many times, or for ever; each way takes `time`.
constexpr int forEver = -1;
void blink(platform::DisplayObject* object, double time, int times = forEver, lib::TransitionManager* manager = nullptr);

// Things that leave the screen and come back to where they stood. Moving what is away already changes nothing.
using Objects = std::vector<platform::Ref<platform::DisplayObject>>;
void moveOut(const Objects& objects);  // at once: up, down, to the left, to the right, in turn
void moveIn(const Objects& objects);
// Away from the centre, a point of the screen. onComplete comes with the first of them.
void moveOutComplex(platform::Point centre, const Objects& objects, double time = 800,
                    std::function<void()> onComplete = {});
void moveInComplex(const Objects& objects, double time = 800, std::function<void()> onComplete = {});

}  // namespace app
