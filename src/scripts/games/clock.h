#pragma once

#include <functional>

#include "platform/display/shapes.h"

namespace scripts {

// A countdown: a bar at the top of the screen that grows shorter, with a clock at its end.
class Clock : public platform::Object {
public:
    Clock(platform::Group* parent, double seconds);
    ~Clock() override { removeSelf(); }

    const platform::Ref<platform::Group> clock;  // all of it; it stays when the countdown is removed
    const double timeLimit;                      // seconds
    double timePast() const { return past; }
    bool isStoped() const { return stopped; }

    void start();
    void timesUp(std::function<void()> callback) { finished = std::move(callback); }  // called once
    void pause() { stopped = true; }
    void resume();  // the time between does not count
    void run(const platform::FrameEvent& event);
    void removeSelf();

private:
    platform::Ref<platform::Rect> frame, bar, icon;
    platform::Ref<platform::Container> container;
    std::function<void()> finished;
    double speed;  // units a second
    double past = 0, lastTime = 0;
    bool stopped = false, firstTimeStep = true;
};

}  // namespace scripts
