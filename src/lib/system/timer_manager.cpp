#include "lib/system/timer_manager.h"

namespace lib {
using platform::Timer;
using platform::TimerRef;

TimerRef peroidCheck(double ms, std::function<bool()> condition, std::function<void()> then) {
    auto ask = [condition = std::move(condition), then = std::move(then)](Timer& timer) {
        if (!condition()) return;
        timer.cancel();
        then();
    };
    return platform::startTimer(ms, std::function<void(Timer&)>(std::move(ask)), -1);
}

TimerRef TimerManager::add(TimerRef timer) {
    std::erase_if(timers, [](const TimerRef& each) { return each->hasExpired(); });
    timers.push_back(timer);
    return timer;
}

TimerRef TimerManager::setTimeout(double ms, std::function<void()> listener) {
    return add(platform::startTimer(ms, std::move(listener)));
}

TimerRef TimerManager::setInterval(double ms, std::function<void()> listener, int iterations) {
    return add(platform::startTimer(ms, std::move(listener), iterations));
}

TimerRef TimerManager::setInterval(double ms, std::function<void(Timer&)> listener, int iterations) {
    return add(platform::startTimer(ms, std::move(listener), iterations));
}

TimerRef TimerManager::peroidCheck(double ms, std::function<bool()> condition, std::function<void()> then) {
    return add(lib::peroidCheck(ms, std::move(condition), std::move(then)));
}

void TimerManager::clearTimer(const TimerRef& timer) {
    if (!timer) return;
    timer->cancel();
    std::erase(timers, TimerRef(timer));
}

void TimerManager::todo(const std::function<void(Timer&)>& callback) const {
    const std::vector<TimerRef> present = timers;  // the callback may start others
    for (const TimerRef& timer : present)
        if (!timer->hasExpired()) callback(*timer);
}

void TimerManager::cancelAll() {
    for (const TimerRef& timer : std::exchange(timers, {})) timer->cancel();
}

}  // namespace lib
