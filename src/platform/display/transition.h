#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/display/display.h"

namespace platform {

// How a value travels: 0 to 1 in, 0 to 1 out (it may overshoot in between).
using Easing = double (*)(double);

namespace ease {
double linear(double t);
double inQuad(double t);
double outQuad(double t);
double inOutQuad(double t);
double inCubic(double t);
double outCubic(double t);
double inOutCubic(double t);
double inQuart(double t);
double outQuart(double t);
double inOutQuart(double t);
double inSine(double t);
double outSine(double t);
double inOutSine(double t);
double inExpo(double t);
double outExpo(double t);
double inOutExpo(double t);
double inCirc(double t);
double outCirc(double t);
double inOutCirc(double t);
double inBack(double t);
double outBack(double t);
double inOutBack(double t);
double inElastic(double t);
double outElastic(double t);
double outBounce(double t);
}  // namespace ease

struct TransitionOptions {
    double time = 500;  // ms; 0 = at the next tick
    double delay = 0;
    Easing easing = ease::linear;
    bool isDelta = false;  // targets are added to the present values
    std::function<void()> onComplete;  // never called after a cancel, nor when the object was removed
};

// One number on its way. Anything can be moved: it only needs a way to read and to write it.
struct Track {
    std::function<double()> get;
    std::function<void(double)> set;
    double target = 0;
};
struct FieldTarget {
    Field field;
    double target;
};

class Transition {
public:
    void cancel();
    void pause();
    void resume();
    bool hasEnded() const { return ended; }

private:
    friend class TransitionList;
    const void* owner = nullptr;
    Weak<DisplayObject> object;
    bool hasObject = false;
    std::vector<Track> tracks;
    std::vector<double> starts;
    TransitionOptions options;
    double elapsed = 0;
    bool started = false, paused = false, ended = false;
};
using TransitionRef = std::shared_ptr<Transition>;

// Several transitions may move one object at once. Those of an object end quietly when it is removed.
TransitionRef transitionTo(DisplayObject* object, std::vector<FieldTarget> targets, TransitionOptions options = {});
// Jumps to the given values at once and returns to the present ones.
TransitionRef transitionFrom(DisplayObject* object, std::vector<FieldTarget> values, TransitionOptions options = {});
// The owner only serves cancelTransitions.
TransitionRef transitionTracks(const void* owner, std::vector<Track> tracks, TransitionOptions options = {});

// A parameter of the object's fill effect, as it is now: transitionTracks(ring, {effectTrack(ring, "radius", 0.5)}).
Track effectTrack(class Shape* shape, const std::string& parameter, double target, int component = 0);

void cancelTransitions(const void* owner);  // all of this object; values stay where they are

}  // namespace platform
