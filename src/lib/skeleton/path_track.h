#pragma once

#include <array>
#include <vector>

#include "lib/skeleton/linear.h"

namespace lib::skeleton {

class PathAttachment;

// Places along a path attachment by their distance from its start.
class PathTrack {
public:
    struct Place {
        Point point;
        double direction = 0;  // degrees
    };

    // With the world vertices of the attachment.
    void build(const PathAttachment& path, const std::vector<double>& world);
    bool isEmpty() const { return curves.empty(); }
    double length() const { return total; }
    // World units for each unit of the setup pose's lengths.
    double scale() const { return scaleValue; }
    // A closed path runs round; an open one goes straight on beyond its ends.
    Place at(double distance) const;

private:
    static constexpr int pieces = 16;
    struct Curve {
        std::array<Point, 4> points;
        double start = 0, length = 0;
        std::array<double, pieces + 1> distances;  // from the curve's start, at equal steps of its parameter
    };
    Place on(const Curve& curve, double parameter) const;

    std::vector<Curve> curves;
    double total = 0;
    double scaleValue = 1;
    bool isClosed = false;
};

}  // namespace lib::skeleton
