/*
 * Turns the curves of a level into path points, a physics body, or both. The constructor reads the
 * properties, collects the points if the curve is a path, and passes the same curves to createBody
 * if there are physics properties. Both use pointsOf, so a wall and a path from the same data run
 * through the same points. The object itself is hidden, and its points are given up on removal.
 */
#include "levels/nodes/lh_bezier.h"

#include "levels/files/lh_helpers.h"
#include "levels/physics/lh_fixture.h"
#include "lib/math/bezier.h"

namespace levels {

using platform::Point;
using platform::Ref;

namespace {

// More steps make a smoother curve, but also add a wall piece for each step in createBody.
constexpr int steps = 25;  // of a curve

// Without its end point.
std::vector<Point> pointsOf(const LHDictionary& curve, bool isLine) {
    // A line needs only its start, as the next curve or the caller supplies the other end.
    const Point start = curve.pointForKey("StartPoint");
    if (isLine) return {start};
    return lib::bezier::sample(start, curve.pointForKey("StartControlPoint"), curve.pointForKey("EndControlPoint"),
                               curve.pointForKey("EndPoint"), steps);
}

}  // namespace

Ref<LHBezier> LHBezier::bezierWithDictionary(const LHDictionary& info) {
    // The curve itself is described in this inner dictionary; the physics and the custom class are
    // read from the outer one.
    std::optional<LHDictionary> properties = info.dictForKey("TextureProperties");
    return properties ? platform::make<LHBezier>(info, *properties) : nullptr;
}

LHBezier::LHBezier(const LHDictionary& info, const LHDictionary& properties) : LHNode("LHBezier") {
    lhUniqueName = properties.stringForKey("UniqueName");
    name = lhUniqueName;
    lhTag = lh_toInt(properties.intForKey("Tag"));
    lhZOrder = lh_toInt(properties.intForKey("ZOrder"));
    lhIsClosed = properties.boolForKey("IsClosed");
    lhIsTile = properties.boolForKey("IsTile");
    lhIsLine = properties.boolForKey("IsSimpleLine");
    lhIsPath = properties.boolForKey("IsPath");
    lhColor = properties.rectForKey("Color");
    lhLineColor = properties.rectForKey("LineColor");
    lhLineWidth = properties.floatForKey("LineWidth");
    setVisible(false);
    readCustomClass(info);

    std::optional<LHArray> entries = properties.arrayForKey("Curves");
    // Missing curves become an empty list: no path points then, and a body only from tiles.
    const std::vector<LHDictionary> curves = entries ? entries->dicts() : std::vector<LHDictionary>();
    if (lhIsPath && !curves.empty()) {
        for (const LHDictionary& curve : curves)
            for (Point p : pointsOf(curve, lhIsLine)) lhPathPoints.push_back(p);
        // Curves end a step early, but not where they close: what goes round there would hop.
        const Point end = curves.back().pointForKey("EndPoint");
        // Two lines from A to B and from B to C have given A and B so far, and C is added here. A
        // curve that closes gets its first point once more, so that the last leg leads all the way
        // round.
        if (lhIsLine || end == lhPathPoints.front()) lhPathPoints.push_back(end);
    }
    if (std::optional<LHDictionary> physics = info.dictForKey("PhysicsProperties")) createBody(*physics, curves);
}

void LHBezier::createBody(const LHDictionary& physics, const std::vector<LHDictionary>& curves) {
    const platform::BodyType type = bodyTypeFromDictionary(physics);
    if (type == platform::BodyType::none) return;
    const platform::Fixture material = materialFromDictionary(physics);
    std::vector<platform::Fixture> elements;
    std::optional<LHArray> tiles = physics.arrayForKey("TileVertices");
    // Ready-made tiles win over the curves: each becomes a filled polygon, while curves give only
    // thin walls.
    if (tiles && tiles->count() > 0) {
        for (const LHArray& tile : tiles->arrays()) {
            elements.push_back(material);
            // Each element starts as a copy of the material and differs only in its shape.
            elements.back().polygon = tile.points();
        }
    } else {
        for (const LHDictionary& curve : curves) {
            std::vector<Point> points = pointsOf(curve, lhIsLine);
            // The end point is always added here, unlike for a path, so that the wall has no gap
            // at the end of a curve. A line thus has two points and makes one piece.
            points.push_back(curve.pointForKey("EndPoint"));
            for (std::size_t i = 1; i < points.size(); ++i) {
                elements.push_back(material);
                elements.back().chain = {points[i - 1], points[i]};
            }
        }
    }
    platform::Body* body = platform::physics().addBody(this, type, elements);
    // Without a body there is nothing to set up further.
    if (!body) return;
    body->setFixedRotation(physics.boolForKey("FixedRot"));
    if (physics.boolForKey("IsSensor")) body->setSensor(true);
}

void LHBezier::onRemove() {
    lhPathPoints.clear();
    forget();
}

}  // namespace levels
