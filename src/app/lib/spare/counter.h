#pragma once

#include <optional>
#include <vector>

#include "lib/collections/helper.h"
#include "lib/system/timer_manager.h"

// Things that come round again.
namespace app {

// Fires at every so-manieth call of run(). With a largest interval, each next one is drawn anew.
class CircularCounter {
public:
    explicit CircularCounter(int step, std::optional<int> rangeMax = {})
        : step(std::max(step, 1)), rangeMin(this->step), rangeMax(rangeMax) {}

    bool run() {
        count = (count + 1) % step;
        if (count != 0) return false;
        if (rangeMax) step = lib::randomBetween(rangeMin, std::max(rangeMin, *rangeMax));
        return true;
    }
    void reset() { count = 1; }
    void trigger() { count = step - 1; }  // the next run fires
    void setStartingPoint(std::optional<int> at = {}) { count = at.value_or(step / 2); }
    // The longest interval becomes shorter, if there is one.
    void speedUp(int by = 1) {
        if (rangeMax) rangeMax = lib::clamp(*rangeMax - by, rangeMin + 2, rangeMin + 100);
    }
    std::optional<int> longest() const { return rangeMax; }

private:
    int count = 0, step, rangeMin;
    std::optional<int> rangeMax;
};

// The elements of a list one after the other, round and round, from a random one on. The list must have some.
template <class T>
class RandomStartCounter {
public:
    explicit RandomStartCounter(std::vector<T> elements)
        : list(std::move(elements)), next(std::size_t(lib::randomBetween(0, int(list.size()) - 1))) {}
    const T& getCurrent() {
        const T& present = list[next];
        next = (next + 1) % list.size();
        return present;
    }

private:
    std::vector<T> list;
    std::size_t next;
};

// Timers that are paused, resumed and cancelled together, whoever started them.
using TimerHelper = lib::TimerManager;

}  // namespace app
