#pragma once

#include "platform/display/display.h"

namespace lib {

// Where an object stands in its parent. Poses that were saved are assigned, never added up, so nothing drifts.
struct Pose {
    double x = 0, y = 0, rotation = 0, xScale = 1, yScale = 1;

    static Pose of(const platform::DisplayObject& object) {
        return {object.x(), object.y(), object.rotation(), object.xScale(), object.yScale()};
    }
    void applyTo(platform::DisplayObject& object) const {
        object.setPosition(x, y);
        object.setRotation(rotation);
        object.setScale(xScale, yScale);
    }
    friend bool operator==(const Pose&, const Pose&) = default;
};

// The same, with what else a run of a machine may change about an object.
struct Placement {
    Pose pose;
    double alpha = 1;
    bool isVisible = true;

    static Placement of(const platform::DisplayObject& object) {
        return {Pose::of(object), object.alpha(), object.isVisible()};
    }
    void applyTo(platform::DisplayObject& object) const {
        pose.applyTo(object);
        object.setAlpha(alpha);
        object.setVisible(isVisible);
    }
};

}  // namespace lib
