#pragma once

#include "lib/skeleton/curve_timeline.h"

namespace lib::skeleton {

// Keys hold the difference to the setup pose (scale: the factor). The target is a bone.

class RotateTimeline : public ValueTimeline {
public:
    explicit RotateTimeline(int frameCount) : ValueTimeline(TimelineType::rotate, frameCount, 1) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

class TranslateTimeline : public ValueTimeline {
public:
    explicit TranslateTimeline(int frameCount) : TranslateTimeline(TimelineType::translate, frameCount) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;

protected:
    TranslateTimeline(TimelineType type, int frameCount) : ValueTimeline(type, frameCount, 2) {}
};

class ScaleTimeline : public TranslateTimeline {
public:
    explicit ScaleTimeline(int frameCount) : TranslateTimeline(TimelineType::scale, frameCount) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

class ShearTimeline : public TranslateTimeline {
public:
    explicit ShearTimeline(int frameCount) : TranslateTimeline(TimelineType::shear, frameCount) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

}  // namespace lib::skeleton
