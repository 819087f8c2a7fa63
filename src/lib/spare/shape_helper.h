#pragma once

#include <vector>

#include "platform/physics/physics.h"

// Fixtures for outlines that are no single convex shape.
namespace lib::shape_helper {

// One fixture a triangle, each made like the template. None for an outline without an area.
std::vector<platform::Fixture> triangulate(const std::vector<platform::Point>& vertices,
                                           const platform::Fixture& fixtureTemplate);

struct EllipseOptions {
    double intensity = 0.5;    // radians from one corner to the next
    platform::Fixture physic;  // the template
};
std::vector<platform::Fixture> newEllipse(double x, double y, double width, double height,
                                          const EllipseOptions& options = {});

}  // namespace lib::shape_helper
