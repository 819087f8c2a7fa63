#pragma once

#include <functional>
#include <vector>

#include "platform/program/timer.h"

namespace lib {

// Asks at every interval, and calls `then` once when the answer is yes.
platform::TimerRef peroidCheck(double ms, std::function<bool()> condition, std::function<void()> then);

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
    platform::TimerRef peroidCheck(double ms, std::function<bool()> condition, std::function<void()> then);

    platform::TimerRef add(platform::TimerRef timer);  // one that was started elsewhere

    void clearTimer(const platform::TimerRef& timer);  // an empty one is ignored
    void todo(const std::function<void(platform::Timer&)>& callback) const;  // with each that still runs
    void pauseAll() { todo(&platform::Timer::pause); }
    void resumeAll() { todo(&platform::Timer::resume); }
    void cancelAll();

private:
    std::vector<platform::TimerRef> timers;
};

}  // namespace lib
