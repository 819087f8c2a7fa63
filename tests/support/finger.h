#pragma once

#include <gtest/gtest.h>

#include "lib/system/touch_manager.h"
#include "platform/display/shapes.h"
#include "platform/input/touch.h"
#include "platform/program/loop.h"

// A made-up finger. It takes the same way as a real one.
struct Finger {
    platform::TouchId id = 1;
    platform::Point at;

    bool send(platform::TouchPhase phase, platform::Point to) {
        at = to;
        platform::TouchEvent event;
        event.phase = phase;
        event.id = id;
        event.x = to.x;
        event.y = to.y;
        event.time = platform::now();
        return platform::touches().dispatch(event);
    }
    bool down(double x, double y) { return send(platform::TouchPhase::began, {x, y}); }
    bool to(double x, double y) { return send(platform::TouchPhase::moved, {x, y}); }
    bool by(double dx, double dy) { return to(at.x + dx, at.y + dy); }
    bool up() { return send(platform::TouchPhase::ended, at); }
    bool cancel() { return send(platform::TouchPhase::cancelled, at); }
};

inline void ticks(int number) {
    while (number-- > 0) platform::loop().tick();
}

// Begins and ends with an empty stage.
class OnStage : public testing::Test {
protected:
    void TearDown() override {
        platform::stage()->removeChildren();
        lib::touchManager().cleanUp();
    }
    template <class T, class... Arguments>
    platform::Ref<T> show(Arguments&&... arguments) {
        return platform::stage()->add<T>(std::forward<Arguments>(arguments)...);
    }
    Finger finger{1}, second{2};
};
