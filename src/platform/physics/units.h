#pragma once

#include <box2d/box2d.h>

#include <algorithm>
#include <cmath>

#include "platform/physics/physics.h"

// The only place where the game's numbers become Box2D's and back.
//
// For the game 160 units are a metre. Box2D keeps bodies apart by a fixed share of *its* metre, which would show as a
// gap between parts that rest on each other; so it gets a metre of 96 units. Masses stay the same; whatever holds a
// length (gravity, density, force, torque) is converted.
namespace platform::units {

constexpr double gameMetre = 160;
constexpr double boxMetre = 96;
constexpr double boxMetres = gameMetre / boxMetre;  // in a metre of the game
constexpr double degrees = 180 / 3.14159265358979323846;  // in a radian

// Box2D ends the program over a number that is not finite.
inline float number(double value) {
    return std::isfinite(value) ? static_cast<float>(std::clamp(value, -1e12, 1e12)) : 0.0f;
}

inline float length(double units) { return number(units / boxMetre); }
inline b2Vec2 point(Point p) { return {length(p.x), length(p.y)}; }
inline float angle(double inDegrees) { return number(inDegrees / degrees); }
inline float acceleration(double metres) { return number(metres * boxMetres); }
inline float density(double value) { return number(std::max(value, 0.0) / (boxMetres * boxMetres)); }
inline float force(double value) { return number(value * boxMetres); }  // and impulses
inline float torque(double value) { return number(value * boxMetres * boxMetres); }
// Slower than a metre a second nothing bounces.
constexpr float restitutionThreshold = static_cast<float>(boxMetres);

inline b2Filter filter(const CollisionFilter& value) {
    b2Filter filter;
    filter.categoryBits = static_cast<uint16>(value.categoryBits);
    filter.maskBits = static_cast<uint16>(value.maskBits);
    filter.groupIndex = static_cast<int16>(value.groupIndex);
    return filter;
}

inline double fromLength(float value) { return value * boxMetre; }
inline Point fromPoint(b2Vec2 p) { return {fromLength(p.x), fromLength(p.y)}; }
inline double fromAngle(float value) { return value * degrees; }

}  // namespace platform::units
