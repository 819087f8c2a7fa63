/*
 * Turns a time into calls on the timelines, which do the changing of the skeleton. A looping time
 * is first wrapped into the duration, the reversed kind then mirrors it, and applyAll() hands the
 * same step to the timelines in their list order.
 */
#include "lib/skeleton/animation.h"

#include <cmath>

namespace lib::skeleton {

Animation::Animation(std::string name, Timelines timelines, double duration)
    : name(std::move(name)), timelines(std::move(timelines)), duration(duration) {
    for (const auto& timeline : this->timelines) properties.insert(timeline->getPropertyId());
}

void Animation::wrapTimes(TimelineStep& step) const {
    if (duration <= 0) return;
    // With a duration of 2, time 5 becomes 1 and time 2 becomes 0. A negative lastTime is left
    // alone.
    step.time -= std::floor(step.time / duration) * duration;
    if (step.lastTime > 0) step.lastTime -= std::floor(step.lastTime / duration) * duration;
}

void Animation::applyAll(Skeleton& skeleton, const TimelineStep& step) const {
    for (const auto& timeline : timelines) timeline->apply(skeleton, step);
}

void Animation::apply(Skeleton& skeleton, bool loop, TimelineStep step) const {
    if (loop) wrapTimes(step);
    applyAll(skeleton, step);
}

void AnimationReverse::apply(Skeleton& skeleton, bool loop, TimelineStep step) const {
    if (loop) wrapTimes(step);
    // Mirrored after wrapping: with a duration of 2, a step from 0.5 to 0.75 goes from 1.5 down to
    // 1.25.
    step.time = duration - step.time;
    step.lastTime = duration - step.lastTime;
    applyAll(skeleton, step);
}

Animation::Timelines Animation::getTimelines(TimelineType type) const {
    Timelines found;
    for (const auto& timeline : timelines)
        if (timeline->type == type) found.push_back(timeline);
    return found;
}

std::shared_ptr<const Animation> Animation::createEmpty(std::string name) {
    return std::make_shared<Animation>(std::move(name), Timelines{}, 0);
}

std::shared_ptr<const Animation> Animation::clone(const Animation& animation) {
    return std::make_shared<Animation>(animation.name, animation.timelines, animation.duration);
}

}  // namespace lib::skeleton
