#pragma once

#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "lib/skeleton/timeline.h"

namespace lib::skeleton {

// Timelines that play together. Plain data once it is made; the same animation may play on many skeletons.
class Animation {
public:
    using Timelines = std::vector<std::shared_ptr<const Timeline>>;

    Animation(std::string name, Timelines timelines, double duration);
    virtual ~Animation() = default;

    const std::string name;
    const Timelines timelines;
    const double duration;  // seconds

    // Puts every timeline on the skeleton; with `loop` the times run round within the duration.
    virtual void apply(Skeleton& skeleton, bool loop, TimelineStep step) const;

    virtual bool isReversed() const { return false; }
    bool hasProperty(int propertyId) const { return properties.contains(propertyId); }
    Timelines getTimelines(TimelineType type) const;

    static std::shared_ptr<const Animation> createEmpty(std::string name);
    // A new list of the same timelines.
    static std::shared_ptr<const Animation> clone(const Animation& animation);

protected:
    void wrapTimes(TimelineStep& step) const;
    void applyAll(Skeleton& skeleton, const TimelineStep& step) const;

private:
    std::unordered_set<int> properties;
};

// The same timelines, played from the end to the start.
class AnimationReverse : public Animation {
public:
    explicit AnimationReverse(const Animation& source)
        : Animation(source.name + "_reverse", source.timelines, source.duration) {}
    void apply(Skeleton& skeleton, bool loop, TimelineStep step) const override;
    bool isReversed() const override { return true; }
};

}  // namespace lib::skeleton
