#pragma once

#include <optional>

#include "lib/ui/component/control.h"

namespace lib {

// A knob (the target) on a line. It tells every move: `value`, `deltaDistance` and `deltaTime`.
class Slider : public Control {
public:
    struct Params {
        std::optional<platform::Bounds> region;  // in the knob's parent; without a width the line is upright. Needed
        Handler onControl;
    };
    Slider(platform::DisplayObject* target, Params params);

protected:
    void began(const platform::TouchEvent& event) override { last = {event.x, event.y}; }
    void moved(ControlEvent& event) override;

    bool isVertical() const { return region.xMin == region.xMax; }
    double start() const { return isVertical() ? region.yMin : region.xMin; }
    double length() const { return isVertical() ? region.height() : region.width(); }
    double place() const { return isVertical() ? target()->y() : target()->x(); }
    // Moves the knob with the finger, and tells how far it went and how long that took.
    void follow(ControlEvent& event);

private:
    platform::Bounds region;
    platform::Point last;
};

}  // namespace lib
