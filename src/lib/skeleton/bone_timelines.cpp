#include "lib/skeleton/bone_timelines.h"

#include <cmath>

#include "lib/skeleton/angles.h"
#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

namespace {

Bone* boneOf(Skeleton& skeleton, int index) {
    return index >= 0 && index < static_cast<int>(skeleton.bones.size()) ? &skeleton.bones[index] : nullptr;
}

// Blends towards the setup value plus the difference that the key holds.
void blend(double& current, double setup, double difference, const TimelineStep& step) {
    double base = step.isFromSetup ? setup : current;
    current = base + (setup + difference - base) * step.alpha;
}

double scaled(double base, double value, const TimelineStep& step) {
    if (step.alpha == 1) return value;
    // Both ends of the blend get one sign, or the bone would collapse on the way.
    if (step.isMixingOut)
        value = std::copysign(value, base);
    else
        base = std::copysign(base, value);
    return base + (value - base) * step.alpha;
}

}  // namespace

void RotateTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    Bone* bone = boneOf(skeleton, target);
    if (!bone) return;
    double setup = bone->data->setup.rotation;
    int frame = frameAt(step.time);
    if (frame < 0) {
        if (step.isFromSetup) bone->local.rotation = setup;
        return;
    }
    double angle = values[frame];
    if (frame + 1 < getFrameCount())
        angle = wrapDegrees(angle + wrapDegrees(values[frame + 1] - angle) * percentAt(frame, step.time));

    double base = step.isFromSetup ? setup : bone->local.rotation;
    double turn = step.isFromSetup ? angle : wrapDegrees(setup + angle - base);
    if (step.turn) {
        if (!std::isnan(*step.turn)) turn += 360 * std::round((*step.turn - turn) / 360);
        *step.turn = turn;
    }
    bone->local.rotation = base + turn * step.alpha;
}

void TranslateTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    Bone* bone = boneOf(skeleton, target);
    if (!bone) return;
    const BonePose& setup = bone->data->setup;
    double moved[2];
    if (read(step.time, moved)) {
        blend(bone->local.x, setup.x, moved[0], step);
        blend(bone->local.y, setup.y, moved[1], step);
    } else if (step.isFromSetup) {
        bone->local.x = setup.x;
        bone->local.y = setup.y;
    }
}

void ScaleTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    Bone* bone = boneOf(skeleton, target);
    if (!bone) return;
    BonePose& local = bone->local;
    const BonePose& setup = bone->data->setup;
    double factor[2];
    if (read(step.time, factor)) {
        local.scaleX = scaled(step.isFromSetup ? setup.scaleX : local.scaleX, factor[0] * setup.scaleX, step);
        local.scaleY = scaled(step.isFromSetup ? setup.scaleY : local.scaleY, factor[1] * setup.scaleY, step);
    } else if (step.isFromSetup) {
        local.scaleX = setup.scaleX;
        local.scaleY = setup.scaleY;
    }
}

void ShearTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    Bone* bone = boneOf(skeleton, target);
    if (!bone) return;
    const BonePose& setup = bone->data->setup;
    double sheared[2];
    if (read(step.time, sheared)) {
        blend(bone->local.shearX, setup.shearX, sheared[0], step);
        blend(bone->local.shearY, setup.shearY, sheared[1], step);
    } else if (step.isFromSetup) {
        bone->local.shearX = setup.shearX;
        bone->local.shearY = setup.shearY;
    }
}

}  // namespace lib::skeleton
