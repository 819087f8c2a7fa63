/*
 * Turns the elapsed share of a movement, 0 to 1, into the share of the way covered. The "in"
 * curves and outBounce are written out; the other "out" and "inOut" curves are derived from the
 * "in" ones by mirrored() and joined(), so a change to an "in" curve changes its relatives too.
 */
#include <cmath>

#include "platform/display/transition.h"

namespace platform::ease {

namespace {

constexpr double pi = 3.14159265358979323846;
constexpr double overshoot = 1.70158;

// Runs the curve backwards from the end: inQuad at 0.25 becomes 1 - 0.75 * 0.75 = 0.4375.
double mirrored(Easing in, double t) { return 1 - in(1 - t); }
// Both halves meet at 0.5 because in(1) is 1. With inQuad, 0.25 gives 0.125 and 0.75 gives 0.875.
double joined(Easing in, double t) { return t < 0.5 ? in(t * 2) / 2 : 1 - in(2 - t * 2) / 2; }

}  // namespace

double linear(double t) { return t; }
double inQuad(double t) { return t * t; }
double inCubic(double t) { return t * t * t; }
double inQuart(double t) { return t * t * t * t; }
double inSine(double t) { return 1 - std::cos(t * pi / 2); }
// The power alone would start at 2^-10, about 0.001, instead of 0.
double inExpo(double t) { return t <= 0 ? 0 : std::pow(2, 10 * (t - 1)); }
// fmax keeps the root from a negative number when t runs a little past 1.
double inCirc(double t) { return 1 - std::sqrt(std::fmax(0, 1 - t * t)); }
// Dips to about -0.1 near t = 0.42 before it rises, so callers must bear values outside 0 to 1.
double inBack(double t) { return t * t * ((overshoot + 1) * t - overshoot); }
double inElastic(double t) {
    if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
    constexpr double period = 0.3;
    return -std::pow(2, 10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}

double outQuad(double t) { return mirrored(inQuad, t); }
double outCubic(double t) { return mirrored(inCubic, t); }
double outQuart(double t) { return mirrored(inQuart, t); }
double outSine(double t) { return mirrored(inSine, t); }
double outExpo(double t) { return mirrored(inExpo, t); }
double outCirc(double t) { return mirrored(inCirc, t); }
double outBack(double t) { return mirrored(inBack, t); }
double outElastic(double t) { return mirrored(inElastic, t); }

double inOutQuad(double t) { return joined(inQuad, t); }
double inOutCubic(double t) { return joined(inCubic, t); }
double inOutQuart(double t) { return joined(inQuart, t); }
double inOutSine(double t) { return joined(inSine, t); }
double inOutExpo(double t) { return joined(inExpo, t); }
double inOutCirc(double t) { return joined(inCirc, t); }
double inOutBack(double t) { return joined(inBack, t); }

double outBounce(double t) {
    // Four arcs, each lower than the one before.
    constexpr double strength = 7.5625;
    // Neighbouring arcs meet at 1: here 7.5625 / 2.75² = 1, and the next begins with 0.25 + 0.75.
    if (t < 1 / 2.75) return strength * t * t;
    auto arc = [t](double middle, double height) { return strength * (t - middle) * (t - middle) + height; };
    if (t < 2 / 2.75) return arc(1.5 / 2.75, 0.75);
    if (t < 2.5 / 2.75) return arc(2.25 / 2.75, 0.9375);
    return arc(2.625 / 2.75, 0.984375);
}

}  // namespace platform::ease
