#pragma once

#include "app/ui/scene_build/scripts/shapes/geometry.h"

// What rings, arcs, shells and hollow blocks have in common.
namespace app::parts::shapes {

inline constexpr double ringStrokeWidth = 48;  // of their walls, at any size

// A shape that is moved along the grid and has no dot: in its middle there may be nothing.
BeamShape baseRingBeam(const char* effect, ShapeSize least, std::function<Form(const ShapeSize&)> form,
                       std::function<bool(platform::Point, const ShapeSize&)> contains);

bool isInRing(platform::Point p, platform::Point middle, double inner, double outer);  // radii; the edges count

}  // namespace app::parts::shapes
