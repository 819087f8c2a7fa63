/*
 * Builds polygons from lists of corners and compares their corners, measures, pieces and ray hits
 * with values worked out by hand. Most tests share two outlines, a square and the same square with
 * a notch. Cutting is checked by the number of pieces and by the sum of their areas, which must
 * give the whole again.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "lib/polygon/polygon.h"

using namespace lib;

namespace {

using Points = std::vector<Point>;
const Points square = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
// The corner at 5, 5 is the only one that points inwards. The notch is a triangle of 10 * 5 / 2 =
// 25, which leaves an area of 75.
const Points notched = {{0, 0}, {10, 0}, {5, 5}, {10, 10}, {0, 10}};

double sumOfAreas(const std::vector<Polygon>& pieces) {
    double sum = 0;
    for (const Polygon& piece : pieces) sum += piece.area();
    return sum;
}

TEST(Polygon, KeepsCornersInOneOrder) {
    Polygon polygon(square);
    // The list starts with the corner given last and runs one way round. The reversed square below
    // comes out in the same direction, only with another start.
    EXPECT_EQ(polygon.vertices(), (Points{{0, 10}, {0, 0}, {10, 0}, {10, 10}}));
    EXPECT_DOUBLE_EQ(polygon.area(), 100);
    EXPECT_EQ(polygon.centroid(), (Point{5, 5}));
    // The distance from the centre to the farthest corner, the root of 5 * 5 + 5 * 5.
    EXPECT_NEAR(polygon.radius(), 7.0710678, 1e-6);
    EXPECT_EQ(polygon.totable_reverse(), (std::vector<double>{10, 10, 10, 0, 0, 0, 0, 10}));
    EXPECT_EQ(Polygon(Points(square.rbegin(), square.rend())).vertices(), (Points{{10, 0}, {10, 10}, {0, 10}, {0, 0}}));
}

TEST(Polygon, DropsPointsThatAddNothing) {
    struct Case {
        const char* what;
        Points points;
    };
    // A corner given twice, as a finger does it, stays one corner.
    const Case cases[] = {{"on an edge", {{0, 0}, {5, 0}, {10, 0}, {10, 10}, {0, 10}}},
                          {"twice in a row", {{0, 0}, {0, 0}, {10, 0}, {10, 10}, {0, 10}}},
                          {"first again at the end", {{0, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 0}}}};
    for (const Case& c : cases) {
        Polygon polygon(c.points);
        EXPECT_EQ(polygon.vertices().size(), 4u) << c.what;
        EXPECT_DOUBLE_EQ(polygon.area(), 100) << c.what;
    }
}

TEST(Polygon, TellsWhatIsNone) {
    // The middle point adds nothing, and the two that remain make no area. Such a polygon stays
    // empty but can still be asked questions.
    Polygon line({{0, 0}, {5, 5}, {10, 10}});
    EXPECT_TRUE(line.lackOfPointsToBuildPolygon);
    EXPECT_TRUE(line.vertices().empty());
    EXPECT_TRUE(Polygon({}).lackOfPointsToBuildPolygon);
    // The first and the third edge cross at 5, 5.
    Polygon bowTie({{0, 0}, {10, 10}, {10, 0}, {0, 10}});
    EXPECT_TRUE(bowTie.selfIntersecting);
    EXPECT_FALSE(bowTie.isLegal());
    EXPECT_FALSE(line.contains(5, 5));
}

TEST(Polygon, Contains) {
    // Of the border, the edges at x = 0 and y = 10 count as inside, those at x = 10 and y = 0 do
    // not. Squares side by side thus never share a point of their common edge.
    const std::pair<Point, bool> cases[] = {{{5, 5}, true},   {{15, 5}, false}, {{0, 5}, true},  {{5, 10}, true},
                                            {{10, 5}, false}, {{5, 0}, false},  {{0, 0}, false}, {{10, 10}, false}};
    Polygon polygon(square);
    for (auto [p, isInside] : cases) EXPECT_EQ(polygon.contains(p.x, p.y), isInside) << pairkit::str(p);
    // Within the bounding box but in the notch, which at x = 9 reaches from y = 1 to y = 9.
    EXPECT_FALSE(Polygon(notched).contains(9, 5));
}

TEST(Polygon, CutsIntoTriangles) {
    EXPECT_EQ(Polygon(square).triangulate().size(), 2u);
    std::vector<Polygon> pieces = Polygon(notched).triangulate();
    // A polygon of n corners gives n - 2 triangles, here 5 - 2.
    EXPECT_EQ(pieces.size(), 3u);
    EXPECT_DOUBLE_EQ(sumOfAreas(pieces), 75);
    Polygon::Triangles mesh = Polygon(square).triangulateToIndices();
    // Triangles share no vertices: two of them give six, numbered in turn.
    EXPECT_EQ(mesh.indices, (std::vector<std::uint16_t>{0, 1, 2, 3, 4, 5}));
    EXPECT_EQ(mesh.vertices.size(), 6u);
    EXPECT_EQ(Polygon({{0, 0}, {10, 0}, {0, 10}}).triangulateToIndices().vertices.size(), 3u);

    // Forty corners 9 degrees apart, every second one pointing inwards, so that many candidate
    // triangles have to be rejected.
    Points star;
    for (int i = 0; i < 40; ++i)
        star.push_back(pairkit::rotate(i * std::numbers::pi / 20, {i % 2 ? 40.0 : 100.0, 0}));
    Polygon polygon(star);
    ASSERT_TRUE(polygon.isLegal());
    EXPECT_NEAR(sumOfAreas(polygon.triangulate()), polygon.area(), 1e-6);
}

TEST(Polygon, SplitsIntoFewConvexPieces) {
    std::vector<Polygon> pieces = Polygon(notched).splitConvex();
    // One inward corner needs one cut.
    EXPECT_EQ(pieces.size(), 2u);
    EXPECT_DOUBLE_EQ(sumOfAreas(pieces), 75);
    for (const Polygon& piece : pieces) EXPECT_TRUE(piece.isConvex());
    EXPECT_EQ(Polygon(square).splitConvex().size(), 1u);
}

TEST(Polygon, MovesTurnsAndScales) {
    Polygon polygon(square);
    polygon.scale(2, Point{0, 0});
    EXPECT_DOUBLE_EQ(polygon.area(), 400);
    EXPECT_EQ(polygon.centroid(), (Point{10, 10}));
    polygon.move(-10, -10);
    EXPECT_EQ(polygon.centroid(), (Point{0, 0}));
    // The centre lies at 0, 0 now and the corners 10 * sqrt(2) away from it, so an eighth of a
    // turn puts one of them on the x axis.
    polygon.rotate(std::numbers::pi / 4);
    EXPECT_NEAR(polygon.bbox().xMax, 10 * std::sqrt(2), 1e-9);
}

TEST(Polygon, MeetsRays) {
    // The ray enters at x = 0 after 5 and would leave after 15; the nearer hit counts.
    EXPECT_EQ(Polygon(square).intersectsRay({-5, 5}, {1, 0}), 5);
    EXPECT_EQ(Polygon(square).intersectsRay({-5, 15}, {1, 0}), std::nullopt);
}

}  // namespace
