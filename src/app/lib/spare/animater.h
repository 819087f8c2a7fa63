#pragma once

#include "platform/display/shapes.h"
#include "platform/program/timer.h"

// Moving pieces for screens: splashes of water, and two ways to show that time runs out. Whoever owns one of these moves it
// on with the time that has passed.
namespace app::animater {

// They play once when they are told to.
platform::Ref<platform::Sprite> createSpray1();
platform::Ref<platform::Sprite> createSpray2();
platform::Ref<platform::Sprite> createSpray();

// Shows less and less of a picture that stands still, from its left end on.
class ShrinkingWindow : public platform::Container {
public:
    explicit ShrinkingWindow(platform::Ref<platform::DisplayObject> picture);
    void shrink(double by);
    double left() const { return fullWidth + picture->x(); }  // how much is still seen

private:
    platform::Ref<platform::DisplayObject> picture;
    double fullWidth;
};

// A fuse that burns down to a bomb. Limits here and below are 60 times the unit of the ticks: minutes with ticks in seconds,
// seconds with ticks in frames.
class TimeLine : public platform::Group {
public:
    struct Pieces {
        platform::Ref<platform::DisplayObject> fireLine, bomb;  // the fuse and the bomb at rest
        platform::Ref<platform::Sprite> spark, explosion;
    };
    TimeLine(double limit, Pieces pieces);

    void start();  // the spark burns; the first tick does it, too
    void clock(double dt);
    bool isStoped() const { return stopped; }  // the explosion is over
    double speed() const { return shrinkSpeed; }
    platform::TimerRef countdownTimer;  // of the owner, if there is one: it ends with the explosion and with the line

protected:
    void onRemove() override { endCountdown(); }

private:
    void explode();
    void endCountdown();

    Pieces pieces;
    platform::Ref<ShrinkingWindow> window;
    double shrinkSpeed;
    bool started = false, exploding = false, stopped = false;
};

// A bar that empties while a clock runs along it.
class ClockBar : public platform::Group {
public:
    explicit ClockBar(double limit);
    void run(double dt);
    bool isStoped() const { return stopped; }

private:
    platform::Ref<ShrinkingWindow> window;
    platform::Ref<platform::DisplayObject> dot;
    double initX, limitX, shrinkSpeed;
    bool stopped = false;
};

inline platform::Ref<TimeLine> createTimeLine(double limit, TimeLine::Pieces pieces) {
    return platform::make<TimeLine>(limit, std::move(pieces));
}
inline platform::Ref<ClockBar> createClock(double limit) { return platform::make<ClockBar>(limit); }

}  // namespace app::animater
