#pragma once

#include <unordered_map>

#include "platform/basics/geometry.h"
#include "platform/input/touch.h"
#include "platform/program/loop.h"

namespace lib {

// The fingers on something that is dragged as a whole, a strip or a page. Only those that move count: a hand that rests
// there, and trembles a little, neither slows the others down nor stops anything.
class DragFingers {
public:
    void add(const platform::TouchEvent& event) { fingers[event.id] = {{event.x, event.y}, platform::now()}; }
    void remove(platform::TouchId id) { fingers.erase(id); }
    bool contains(platform::TouchId id) const { return fingers.contains(id); }
    const auto& all() const { return fingers; }

    bool isMoving() const { return countMoving() > 0; }

    // How far all goes, now that this finger is there.
    platform::Point move(const platform::TouchEvent& event) {
        Finger& finger = fingers[event.id];
        platform::Point to{event.x, event.y};
        bool mayRest = fingers.size() > 1 || platform::now() - finger.since > restTime;
        if (!finger.isMoving && mayRest && distance(finger.at, to) <= trembling) return {};
        finger.isMoving = true;
        platform::Point way = to - std::exchange(finger.at, to);
        return way * (1.0 / countMoving());
    }

private:
    static constexpr double restTime = 300, trembling = 10;
    struct Finger {
        platform::Point at;
        double since = 0;
        bool isMoving = false;
    };
    int countMoving() const {
        int count = 0;
        for (const auto& [id, finger] : fingers) count += finger.isMoving;
        return count;
    }
    std::unordered_map<platform::TouchId, Finger> fingers;
};

}  // namespace lib
