/*
 * Declares timelines that key the values of constraints over time. Each one fixes its type and how
 * many numbers a frame holds, and leaves storing, curves and interpolation to ValueTimeline.
 * Spacing has no apply of its own: it inherits the one of position and differs in the type and the
 * PathValues member that it hands to the protected constructor.
 */
#pragma once

#include "lib/skeleton/constraint_data.h"
#include "lib/skeleton/curve_timeline.h"

namespace lib::skeleton {

// The target is a constraint of the kind that the name says.

class IkConstraintTimeline : public ValueTimeline {  // mix, softness, bend direction, compress, stretch
public:
    // A frame takes five places in the flat list of values, so frame 2 starts at index 10.
    // setFrame drops numbers past the fifth.
    explicit IkConstraintTimeline(int frameCount) : ValueTimeline(TimelineType::ikConstraint, frameCount, 5) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

class TransformConstraintTimeline : public ValueTimeline {  // mix of rotation, translation, scale, shear
public:
    explicit TransformConstraintTimeline(int frameCount)
        : ValueTimeline(TimelineType::transformConstraint, frameCount, 4) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

class PathConstraintPositionTimeline : public ValueTimeline {
public:
    explicit PathConstraintPositionTimeline(int frameCount)
        : PathConstraintPositionTimeline(TimelineType::pathConstraintPosition, frameCount, &PathValues::position) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;

protected:
    PathConstraintPositionTimeline(TimelineType type, int frameCount, double PathValues::*keyed)
        : ValueTimeline(type, frameCount, 1), keyed(keyed) {}

private:
    // Fixed at construction, so that one apply can serve both position and spacing.
    double PathValues::*keyed;
};

class PathConstraintSpacingTimeline : public PathConstraintPositionTimeline {
public:
    explicit PathConstraintSpacingTimeline(int frameCount)
        : PathConstraintPositionTimeline(TimelineType::pathConstraintSpacing, frameCount, &PathValues::spacing) {}
};

class PathConstraintMixTimeline : public ValueTimeline {  // mix of rotation, translation
public:
    explicit PathConstraintMixTimeline(int frameCount)
        : ValueTimeline(TimelineType::pathConstraintMix, frameCount, 2) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

}  // namespace lib::skeleton
