#include "lib/skeleton/constraint_timelines.h"

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

namespace {

template <class Constraint>
Constraint* itemOf(std::vector<Constraint>& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? &list[index] : nullptr;
}

// Sets the given fields to the values read; without values (before the first frame) to the setup pose.
template <class Values>
void blend(Values& current, const Values& setup, std::initializer_list<double Values::*> fields, const double* read,
           const TimelineStep& step) {
    if (!read && !step.isFromSetup) return;
    for (double Values::*field : fields) {
        double base = step.isFromSetup ? setup.*field : current.*field;
        current.*field = read ? base + (*read++ - base) * step.alpha : base;
    }
}

}  // namespace

void IkConstraintTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    IkConstraint* constraint = itemOf(skeleton.ikConstraints, target);
    if (!constraint) return;
    IkValues& current = constraint->values;
    const IkValues& setup = constraint->data->setup;
    double value[5];
    bool isKnown = read(step.time, value);
    blend(current, setup, {&IkValues::mix, &IkValues::softness}, isKnown ? value : nullptr, step);

    // The rest is not blended.
    if (!isKnown || step.isMixingOut) {
        if (!step.isFromSetup) return;
        current.bendDirection = setup.bendDirection;
        current.compress = setup.compress;
        current.stretch = setup.stretch;
        return;
    }
    std::span<const double> frame = getFrameValue(frameAt(step.time));
    current.bendDirection = frame[2] < 0 ? -1 : 1;
    current.compress = frame[3] != 0;
    current.stretch = frame[4] != 0;
}

void TransformConstraintTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    TransformConstraint* constraint = itemOf(skeleton.transformConstraints, target);
    if (!constraint) return;
    double value[4];
    blend(constraint->mixes, constraint->data->setup,
          {&TransformMixes::rotate, &TransformMixes::translate, &TransformMixes::scale, &TransformMixes::shear},
          read(step.time, value) ? value : nullptr, step);
}

void PathConstraintPositionTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    PathConstraint* constraint = itemOf(skeleton.pathConstraints, target);
    if (!constraint) return;
    double value[1];
    blend(constraint->values, constraint->data->setup, {keyed}, read(step.time, value) ? value : nullptr, step);
}

void PathConstraintMixTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    PathConstraint* constraint = itemOf(skeleton.pathConstraints, target);
    if (!constraint) return;
    double value[2];
    blend(constraint->values, constraint->data->setup, {&PathValues::rotateMix, &PathValues::translateMix},
          read(step.time, value) ? value : nullptr, step);
}

}  // namespace lib::skeleton
