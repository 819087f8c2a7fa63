#pragma once

#include <string>

#include "lib/graphics/poly.h"

// Marks for whoever looks for a fault: they lie on top of the stage and go by themselves.
namespace lib {

platform::Ref<platform::Rect> rangeDisplay(const platform::Bounds& box, double ms = 1500);
platform::Ref<platform::Circle> pointDisplay(platform::Point at, double ms = 3000);
platform::Ref<platform::Line> lineDisplay(platform::Point from, platform::Point to);  // for a second
void valueDisplay(const std::string& text, platform::Point at, double ms = 3000);

// An outline's corners, one after the other (0 ms: all at once), and its triangles.
void debugDraw(const Poly& poly, platform::Color color = {1, 0, 0, 0.5f}, double msBetween = 50);
void debugDrawMesh(const Poly& poly, double ms = 5000);

}  // namespace lib
