#include "lib/skeleton/skeleton_timelines.h"

#include <limits>

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

void DrawOrderTimeline::setFrame(int frame, double time, std::vector<int> slots) {
    times[frame] = time;
    drawOrders[frame] = std::move(slots);
}

void DrawOrderTimeline::apply(Skeleton& skeleton, const TimelineStep& step) const {
    int frame = step.isFromSetup && step.isMixingOut ? -1 : frameAt(step.time);
    if (frame < 0 && !step.isFromSetup) return;
    bool isSetupOrder = frame < 0 || drawOrders[frame].size() != skeleton.slots.size();
    for (std::size_t i = 0; i < skeleton.drawOrder.size(); ++i)
        skeleton.drawOrder[i] = &skeleton.slots[isSetupOrder ? i : drawOrders[frame][i]];
}

void EventTimeline::setFrame(int frame, std::shared_ptr<const Event> event) {
    times[frame] = event->time;
    events[frame] = std::move(event);
}

void EventTimeline::apply(Skeleton&, const TimelineStep& step) const {
    if (!step.events) return;
    double after = step.lastTime;
    if (after > step.time) {
        fire(after, std::numeric_limits<double>::infinity(), *step.events);
        after = -1;
    }
    fire(after, step.time, *step.events);
}

void EventTimeline::fire(double after, double upTo, std::vector<const Event*>& fired) const {
    for (int frame = frameAt(after) + 1; frame < getFrameCount() && times[frame] <= upTo; ++frame)
        fired.push_back(events[frame].get());
}

}  // namespace lib::skeleton
