#pragma once

#include <optional>
#include <vector>

#include "platform/basics/geometry.h"
#include "platform/files/json.h"

namespace app {

// A line of cubic segments. A point of it is [x, y, in x, in y, out x, out y] in a level file; the last four count from
// the first two.
class Curve {
public:
    explicit Curve(const platform::Json& record);

    void bake();  // into points an even distance apart
    // The point this far along the baked curve; its ends for what lies beyond them. Nothing for a curve without points.
    std::optional<platform::Point> interpolateBaked(double offset, bool isCubic = false) const;
    double getBakedLength() const { return bakedMaxOfs; }
    bool isClosed() const;  // its first two points are one

    // Its points, and between them points this far from each other along the curve.
    std::vector<platform::Point> edgePoints(double spacing) const;
    double height() const;  // from its highest point to its lowest

private:
    struct Knot {
        platform::Point at, in, out;
    };
    platform::Point on(std::size_t segment, double t) const;

    std::vector<Knot> points;
    double bakeInterval;
    std::vector<platform::Point> bakedPoints;
    double bakedMaxOfs = 0;
};

}  // namespace app
