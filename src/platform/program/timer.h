#pragma once

#include <functional>
#include <memory>

namespace platform {

// A call after some time. It comes from the main loop, at most once a tick, never inside the call that sets it and
// never in the tick in which it was set. A repeating timer keeps its average period, but is at most one behind.
class Timer {
public:
    void cancel();  // it never calls again
    void pause();   // pausing twice is the same as once
    void resume();
    bool isPaused() const { return paused; }
    bool hasExpired() const { return expired; }  // ran out or was cancelled

private:
    friend class TimerQueue;
    std::function<void(Timer&)> callback;
    double period = 0, due = 0, left = 0;  // ms; left = what remains while paused
    int iterations = 1;
    long firstTick = 0;
    bool paused = false, expired = false;
};
using TimerRef = std::shared_ptr<Timer>;

// Counts calls that are due later. iterations < 0 = endless.
TimerRef startTimer(double ms, std::function<void()> callback, int iterations = 1);
TimerRef startTimer(double ms, std::function<void(Timer&)> callback, int iterations = 1);

}  // namespace platform
