#include "app/devscenes/trail_ribbon.h"

#include <algorithm>

#include "lib/polygon/pairkit.h"
#include "lib/utils/util.h"

namespace app {

namespace pairkit = lib::pairkit;
using platform::Mesh;
using platform::Point;

namespace {

constexpr double sharpTurn = -0.9;  // cosine

struct RibbonSides {
    Point left, right;
};

RibbonSides sidesAt(Point at, Point way, double half) {
    const Point side = pairkit::perpendicular(way) * half;
    return {at + side, at - side};
}

// Where the edge that begins here meets the mitre through the point.
Point mitred(Point edge, Point way, Point at, Point normal, Point otherwise) {
    const double t = lib::util::twoLinesIntersection(edge, edge + way, at, at + normal).x;
    return std::isfinite(t) ? edge + way * t : otherwise;
}

class RibbonMesh {
public:
    void add(const RibbonSides& sides, double alpha) {
        for (const auto& [at, across] : {std::pair{sides.left, 0.f}, {sides.right, 1.f}})
            corners.push_back({float(at.x), float(at.y), across, 0.5f, 1, 1, 1, float(alpha)});
        last = sides;
    }
    void join(const RibbonSides& sides, double alpha) {
        const auto k = static_cast<std::uint16_t>(corners.size() - 2);
        for (int corner : {0, 2, 1, 1, 2, 3}) triangles.push_back(static_cast<std::uint16_t>(k + corner));
        add(sides, alpha);
    }
    std::vector<Mesh::Vertex> corners;
    std::vector<std::uint16_t> triangles;
    RibbonSides last;
};

}  // namespace

platform::Ref<Mesh> newRibbon(std::vector<Point> points, const RibbonStyle& style) {
    points.erase(std::unique(points.begin(), points.end()), points.end());  // between two on one spot there is no way
    if (points.size() < 2) return nullptr;
    const double half = style.width / 2;
    const std::size_t end = points.size() - (style.endsBeforeLast ? 1 : 0);
    Point way = pairkit::normalize(points[1] - points[0]);
    RibbonMesh ribbon;
    ribbon.add(sidesAt(points[0], way, half), style.isFading ? 0 : 1);
    double length = 0;
    for (std::size_t i = 1; i < end; ++i) {
        const Point at = points[i], before = way;
        if (i + 1 < points.size()) way = pairkit::normalize(points[i + 1] - at);
        length += pairkit::dist(points[i - 1], at);
        const double alpha = style.isFading ? std::min(length / style.ramp, 1.0) : 1;
        const RibbonSides square = sidesAt(at, before, half);
        if (!style.isMitred) {
            ribbon.join(square, alpha);
        } else if (style.breaksAtTurns && pairkit::dot(before, way) < sharpTurn) {
            ribbon.join(square, alpha);
            ribbon.add(sidesAt(at, way, half), alpha);
        } else {
            const Point normal = pairkit::perpendicular(pairkit::normalize(before + way));
            ribbon.join({mitred(ribbon.last.left, before, at, normal, square.left),
                         mitred(ribbon.last.right, before, at, normal, square.right)},
                        alpha);
        }
    }
    auto mesh = platform::make<Mesh>(std::move(ribbon.corners), std::move(ribbon.triangles));
    if (style.isFading) mesh->fill().setEffect("corner_colors");
    else mesh->setAlpha(0.5);
    return mesh;
}

void RibbonPath::calculateEvenlySpacePoints2(double time) {
    if (pointsQueue.size() <= 2) return;
    if (evenlySpacedPointsQueue.empty()) evenlySpacedPointsQueue.push_back({pointsQueue.front(), time});
    for (const Point at :
         lib::util::calculateEvenlySpacePoints(evenlySpacedPointsQueue.back().point, pointsQueue, spacing))
        evenlySpacedPointsQueue.push_back({at, time});
    pointsQueue.pop_front();
}

std::vector<Point> RibbonPath::calculateEvenlySpacePoints() const {
    if (pointsQueue.size() <= 2) return {};
    std::vector<Point> points = lib::util::calculateEvenlySpacePoints(pointsQueue.front(), pointsQueue, spacing);
    points.insert(points.begin(), pointsQueue.front());
    return points;
}

void RibbonPath::trailDisappearing(double time) {
    ramp = std::max(double(evenlySpacedPointsQueue.size()) * spacing, leastRamp);
    std::erase_if(evenlySpacedPointsQueue, [&](const Sample& sample) { return time - sample.time >= fadeTime; });
}

std::vector<Point> RibbonPath::points() const {
    std::vector<Point> points;
    for (const Sample& sample : evenlySpacedPointsQueue) points.push_back(sample.point);
    return points;
}

}  // namespace app
