#pragma once

#include <functional>
#include <optional>

#include "platform/display/transition.h"

// Small moves put together from transitions. They end with the object, and when its transitions are cancelled. Times are
// those of one leg, in ms.
namespace app::blackbox {

using platform::DisplayObject;

// To the first value and on to the second, so many times; without a number for ever.
void animationUpAndDown(DisplayObject* object, double time, double y1, double y2, std::optional<int> cycles = {},
                        std::function<void()> onComplete = {});
void animationLeftAndRight(DisplayObject* object, double time, double x1, double x2, std::optional<int> cycles = {},
                           std::function<void()> onComplete = {});

// There, back at once, and again for ever.
void animationRepeatTo(DisplayObject* object, double time, platform::Point to, platform::Point reset);

// Brings the middle of what is seen of an object, not its origin, to a point of the screen.
struct CentreMove {
    std::optional<double> x, y;            // content units
    std::optional<double> xScale, yScale;  // at the end
};
void groupTransitionTo(DisplayObject* object, const CentreMove& to, platform::TransitionOptions options = {});

// Turns it over like a card; it ends mirrored, at this scale.
void animationFlipX(DisplayObject* object, double scale, double time, std::function<void()> onComplete = {});
void animationFlipY(DisplayObject* object, double scale, double time, std::function<void()> onComplete = {});

}  // namespace app::blackbox
