#pragma once

#include <functional>
#include <vector>

#include "platform/program/timer.h"

namespace lib {

// The timers of one owner: paused, resumed and cancelled together. They end with the manager.
class TimerManager {
public:
    TimerManager() = default;
    TimerManager(const TimerManager&) = delete;
    TimerManager& operator=(const TimerManager&) = delete;
    ~TimerManager() { cancelAll(); }

    // The listener may take the timer as its argument.
    platform::TimerRef setTimeout(double ms, std::function<void()> listener);
    platform::TimerRef setInterval(double ms, std::function<void()> listener, int iterations = -1);
    platform::TimerRef setInterval(double ms, std::function<void(platform::Timer&)> listener, int iterations = -1);
    // Asks at every interval, and calls `then` once when the answer is yes.
    platform::TimerRef peroidCheck(double ms, std::function<bool()> condition, std::function<void()> then);

    void clearTimer(const platform::TimerRef& timer);  // an empty one is ignored
    void pauseAll();
    void resumeAll();
    void cancelAll();

private:
    platform::TimerRef keep(platform::TimerRef timer);
    std::vector<platform::TimerRef> timers;
};

}  // namespace lib
