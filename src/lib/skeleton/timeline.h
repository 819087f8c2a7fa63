#pragma once

#include <vector>

#include "lib/skeleton/event.h"

namespace lib::skeleton {

class Skeleton;

enum class TimelineType {
    rotate,
    translate,
    scale,
    shear,
    attachment,
    color,
    deform,
    event,
    drawOrder,
    ikConstraint,
    transformConstraint,
    pathConstraintPosition,
    pathConstraintSpacing,
    pathConstraintMix,
    twoColor,
};

// How a timeline is put on a skeleton.
struct TimelineStep {
    double lastTime = -1;  // seconds; what lies after it and up to `time` is new
    double time = 0;
    double alpha = 1;
    bool isFromSetup = true;   // alpha blends from the setup pose, else from the current pose
    bool isMixingOut = false;  // the animation is on its way out
    std::vector<const Event*>* events = nullptr;  // receives what fires
    // Kept between the steps of one mix: how far a rotation turns from the pose it blends with. Without it a mix would
    // flip over whenever the two come to lie opposite each other.
    double* turn = nullptr;
};

// The keys of one property of one bone, slot or constraint. Frames count from 0, their times ascend.
class Timeline {
public:
    virtual ~Timeline() = default;

    const TimelineType type;
    int target = -1;  // index in the skeleton's list of such things; -1 where there is nothing to choose

    int getFrameCount() const { return static_cast<int>(times.size()); }
    double frameTime(int frame) const { return times[frame]; }
    double lastFrameTime() const { return times.empty() ? 0 : times.back(); }
    // Timelines with the same id key the same property.
    int getPropertyId() const { return static_cast<int>(type) * 16777216 + (target < 0 ? 0 : target); }

    virtual void apply(Skeleton& skeleton, const TimelineStep& step) const = 0;

protected:
    Timeline(TimelineType type, int frameCount) : type(type), times(frameCount > 0 ? frameCount : 0) {}
    // The last frame whose time is at most this one; -1 before the first.
    int frameAt(double time) const;

    std::vector<double> times;
};

}  // namespace lib::skeleton
