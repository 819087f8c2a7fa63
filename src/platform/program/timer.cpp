#include "platform/program/timer.h"

#include <algorithm>
#include <vector>

#include "platform/program/errors.h"
#include "platform/program/loop.h"
#include "platform/program/timer_queue.h"

namespace platform {

TimerQueue& timerQueue() {
    static TimerQueue queue;
    return queue;
}

TimerRef TimerQueue::start(double ms, std::function<void(Timer&)> callback, int iterations) {
    auto timer = std::make_shared<Timer>();
    timer->callback = std::move(callback);
    timer->period = std::max(ms, 0.0);
    timer->due = now() + timer->period;
    timer->iterations = iterations;
    timer->firstTick = ticks() + 1;
    if (iterations == 0) timer->expired = true;
    else timers.push_back(timer);
    return timer;
}

void TimerQueue::run() {
    std::vector<TimerRef> due;
    for (const TimerRef& timer : timers)
        if (!timer->expired && !timer->paused && timer->firstTick <= ticks() && timer->due <= now())
            due.push_back(timer);
    std::stable_sort(due.begin(), due.end(), [](const TimerRef& a, const TimerRef& b) { return a->due < b->due; });
    for (const TimerRef& timer : due)
        if (!timer->expired && !timer->paused) call(*timer);
    std::erase_if(timers, [](const TimerRef& timer) { return timer->expired; });
}

void TimerQueue::call(Timer& timer) {
    if (timer.iterations > 0 && --timer.iterations == 0) timer.expired = true;
    timer.due = std::max(timer.due + timer.period, now() - timer.period);
    std::function<void(Timer&)> callback = timer.callback;
    guarded([&] { callback(timer); });
    if (timer.expired) timer.callback = nullptr;
}

void Timer::cancel() {
    expired = true;
    callback = nullptr;  // a running call works on its own copy
}

void Timer::pause() {
    if (paused || expired) return;
    paused = true;
    left = std::max(due - now(), 0.0);
}

void Timer::resume() {
    if (!paused) return;
    paused = false;
    due = now() + left;
}

TimerRef startTimer(double ms, std::function<void()> callback, int iterations) {
    return timerQueue().start(ms, [callback = std::move(callback)](Timer&) { callback(); }, iterations);
}

TimerRef startTimer(double ms, std::function<void(Timer&)> callback, int iterations) {
    return timerQueue().start(ms, std::move(callback), iterations);
}

}  // namespace platform
