#pragma once

#include "lib/skeleton/timeline.h"

namespace lib::skeleton {

// Timelines of the skeleton as a whole: they have no target.

class DrawOrderTimeline : public Timeline {
public:
    explicit DrawOrderTimeline(int frameCount)
        : Timeline(TimelineType::drawOrder, frameCount), drawOrders(times.size()) {}
    // The slots from back to front; an empty list = the setup order.
    void setFrame(int frame, double time, std::vector<int> slots);
    const std::vector<int>& getFrameValue(int frame) const { return drawOrders[frame]; }
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;

private:
    std::vector<std::vector<int>> drawOrders;
};

class EventTimeline : public Timeline {
public:
    explicit EventTimeline(int frameCount) : Timeline(TimelineType::event, frameCount), events(times.size()) {}
    void setFrame(int frame, std::shared_ptr<const Event> event);
    const std::shared_ptr<const Event>& getFrameValue(int frame) const { return events[frame]; }
    // Fires what lies after the last time and up to this one. A last time after this one means that the animation began
    // anew in between.
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;

private:
    void fire(double after, double upTo, std::vector<const Event*>& fired) const;
    std::vector<std::shared_ptr<const Event>> events;
};

}  // namespace lib::skeleton
