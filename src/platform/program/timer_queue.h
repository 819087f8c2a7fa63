#pragma once

#include <vector>

#include "platform/program/timer.h"

namespace platform {

// The loop's side of the timers.
class TimerQueue {
public:
    TimerRef start(double ms, std::function<void(Timer&)> callback, int iterations);
    void run();  // calls what is due, once a tick
    void clear() { std::vector<TimerRef>().swap(timers); }

private:
    void call(Timer& timer);
    std::vector<TimerRef> timers;
};

TimerQueue& timerQueue();

}  // namespace platform
