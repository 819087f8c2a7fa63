#include "lib/system/timer_manager.h"

namespace lib {
using platform::Timer;
using platform::TimerRef;

TimerRef TimerManager::keep(TimerRef timer) {
    std::erase_if(timers, [](const TimerRef& each) { return each->hasExpired(); });
    timers.push_back(timer);
    return timer;
}

TimerRef TimerManager::setTimeout(double ms, std::function<void()> listener) {
    return keep(platform::startTimer(ms, std::move(listener)));
}

TimerRef TimerManager::setInterval(double ms, std::function<void()> listener, int iterations) {
    return keep(platform::startTimer(ms, std::move(listener), iterations));
}

TimerRef TimerManager::setInterval(double ms, std::function<void(Timer&)> listener, int iterations) {
    return keep(platform::startTimer(ms, std::move(listener), iterations));
}

TimerRef TimerManager::peroidCheck(double ms, std::function<bool()> condition, std::function<void()> then) {
    return setInterval(ms, [condition = std::move(condition), then = std::move(then)](Timer& timer) {
        if (!condition()) return;
        timer.cancel();
        then();
    });
}

void TimerManager::clearTimer(const TimerRef& timer) {
    if (!timer) return;
    timer->cancel();
    std::erase(timers, TimerRef(timer));
}

void TimerManager::pauseAll() {
    for (const TimerRef& timer : timers) timer->pause();
}

void TimerManager::resumeAll() {
    for (const TimerRef& timer : timers) timer->resume();
}

void TimerManager::cancelAll() {
    for (const TimerRef& timer : std::exchange(timers, {})) timer->cancel();
}

}  // namespace lib
