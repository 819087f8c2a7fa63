#pragma once

#include <vector>

#include "lib/polygon/pairkit.h"

// Samples of a curve at t = 0, 1/count, 2/count, ...: the end point itself is not among them.
namespace lib::bezier {

std::vector<Point> sample(Point p0, Point p1, int count = 150);                      // straight
std::vector<Point> sample(Point p0, Point p1, Point p2, int count = 150);            // quadratic
std::vector<Point> sample(Point p0, Point p1, Point p2, Point p3, int count = 150);  // cubic

}  // namespace lib::bezier
