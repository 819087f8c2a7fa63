/*
 * Shifts a knob by the finger's step, holds it inside the region and reports its place as a share
 * of the line.
 */
#include "lib/ui/component/slider.h"

#include <stdexcept>

#include "lib/collections/helper.h"

namespace lib {

using platform::Point;

Slider::Slider(platform::DisplayObject* target, Params params) : Control(target, target, std::move(params.onControl)) {
    if (!params.region) throw std::logic_error("Component slider-> Param region is missing!");
    region = *params.region;
}

void Slider::follow(ControlEvent& event) {
    event.deltaTime = timeStep(event);
    platform::Group* parent = target()->parent();
    if (!parent) return;
    const Point finger{event.x, event.y};
    const Point aim = target()->position() + parent->contentToLocal(finger) - parent->contentToLocal(last);
    const double before = place();
    // This follows the finger even while the clamp holds the knob, so the knob turns back as soon
    // as the finger does.
    last = finger;
    target()->setPosition(clamp(aim.x, region.xMin, region.xMax), clamp(aim.y, region.yMin, region.yMax));
    event.deltaDistance = place() - before;
}

void Slider::moved(ControlEvent& event) {
    follow(event);
    // A knob at x 150 in a region from 100 to 300 tells 50 / 200 = 0.25.
    event.value = length() > 0 ? (place() - start()) / length() : 0;
    onControl(event);
}

}  // namespace lib
