/*
 * Tidies a list of points into an outline that runs clockwise on the screen, measures it, and cuts
 * it into triangles or convex pieces. The constructor does the tidying and testing; moving,
 * turning and scaling then keep the measures in step with the corners. The convexity test, ear
 * clipping and merging rely on the clockwise order. Convex pieces are made from the triangles by
 * joining them again along shared edges.
 */
#include "lib/polygon/polygon.h"

#include <stdexcept>

namespace lib {
namespace {

using pairkit::det;

// Above 0 when a, b, c turn clockwise on the screen, as the corners of a polygon do.
double turn(Point a, Point b, Point c) { return det(b - a, c - a); }

// Only neighbours that are exactly equal are merged, the last and first point included, so a loop
// may be given open or closed.
std::vector<Point> withoutRepeats(const std::vector<Point>& points) {
    std::vector<Point> kept;
    for (Point p : points)
        if (kept.empty() || !(p == kept.back())) kept.push_back(p);
    while (kept.size() > 1 && kept.front() == kept.back()) kept.pop_back();
    return kept;
}

// The turn is twice the area of the triangle with both neighbours, so a spike that runs straight
// back goes as well. Fewer than three points leave none.
std::vector<Point> withoutStraightCorners(const std::vector<Point>& points) {
    std::vector<Point> kept;
    std::size_t n = points.size();
    for (std::size_t i = 0; i < n; ++i) {  // begins with the last point
        Point corner = points[(i + n - 1) % n];
        if (std::abs(turn(points[(i + n - 2) % n], corner, points[i])) > 1e-32) kept.push_back(corner);
    }
    return kept;
}

// The leftmost corner of a simple outline can't be hollow, so its turn alone tells which way the
// whole loop runs.
bool windsBackwards(const std::vector<Point>& corners) {
    std::size_t n = corners.size(), left = 0;
    for (std::size_t i = 1; i < n; ++i)
        if (corners[i].x < corners[left].x) left = i;
    return turn(corners[(left + n - 1) % n], corners[left], corners[(left + 1) % n]) < 0;
}

bool areOnOppositeSides(Point a, Point b, Point p, Point q) { return turn(a, b, p) * turn(a, b, q) < 0; }

// Tests the edge that ends at corner i against later ones. Where two edges share a corner or
// merely touch, a turn is 0 and the product isn't negative, so they don't count as crossing.
bool crossesItself(const std::vector<Point>& corners) {
    std::size_t n = corners.size();
    for (std::size_t i = 0; i + 2 < n; ++i) {
        Point a = corners[(i + n - 1) % n], b = corners[i];
        for (std::size_t k = i + 1; k + 1 < n; ++k) {
            Point c = corners[k], d = corners[k + 1];
            if (areOnOppositeSides(a, b, c, d) && areOnOppositeSides(c, d, a, b)) return true;
        }
    }
    return false;
}

bool isInTriangle(Point p, Point a, Point b, Point c) {
    return turn(a, b, p) >= 0 && turn(b, c, p) >= 0 && turn(c, a, p) >= 0;
}

}  // namespace

// Repeats must go first: a doubled corner has a turn of 0 at both copies, and the corner would be
// lost as a straight one.
Polygon::Polygon(const std::vector<Point>& points) : corners(withoutStraightCorners(withoutRepeats(points))) {
    if (corners.size() < 3) {
        lackOfPointsToBuildPolygon = true;
        return;
    }
    if (windsBackwards(corners)) std::reverse(corners.begin(), corners.end());
    selfIntersecting = crossesItself(corners);
    // An outline that lacks corners or crosses itself doesn't get here, so its centre, reach and
    // surface keep their starting values.
    if (!selfIntersecting) measure();
}

// Sums the signed triangles between the origin and each edge. For (0,0), (3,0), (0,3) only the
// edge from (3,0) to (0,3) counts, with a part of 9: the surface is 4.5, the sum (27,27) and the
// centre (27,27) / 27 = (1,1).
void Polygon::measure() {
    Point sum;
    for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        double part = det(corners[j], corners[i]);
        surface += part / 2;
        sum = sum + (corners[j] + corners[i]) * part;
    }
    if (surface <= 0) {  // edges that only touch can fold an outline over itself
        selfIntersecting = true;
        return;
    }
    centre = sum * (1 / (6 * surface));
    for (Point p : corners) reach = std::max(reach, pairkit::dist(centre, p));
}

platform::Bounds Polygon::bbox() const {
    platform::Bounds box;
    for (Point p : corners) box.add(p);
    return box;
}

// With clockwise corners a negative turn is a hollow. Three corners can't have one, so the loop is
// skipped.
bool Polygon::isConvex() const {
    std::size_t n = corners.size();
    for (std::size_t i = 0; n > 3 && i < n; ++i)
        if (turn(corners[i], corners[(i + 1) % n], corners[(i + 2) % n]) < 0) return false;
    return true;
}

void Polygon::move(double dx, double dy) {
    for (Point& p : corners) p = p + Point{dx, dy};
    centre = centre + Point{dx, dy};
}

void Polygon::rotate(double radians, std::optional<Point> about) {
    Point middle = about.value_or(centre);
    for (Point& p : corners) p = pairkit::rotate(radians, p - middle) + middle;
    // Without a given point the middle is the centre itself, which then stays in place.
    centre = pairkit::rotate(radians, centre - middle) + middle;
}

void Polygon::scale(double factor, std::optional<Point> about) {
    Point middle = about.value_or(centre);
    for (Point& p : corners) p = (p - middle) * factor + middle;
    centre = (centre - middle) * factor + middle;
    // A negative factor mirrors through the middle, which equals a half turn: the winding stays,
    // and the reach must remain positive.
    reach *= std::abs(factor);
    surface *= factor * factor;
}

// Counts the edges that a line from the point towards +x meets; an odd number means inside. Level
// edges satisfy neither test and are left to their neighbours.
bool Polygon::contains(double x, double y) const {
    bool inside = false;
    for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        Point p = corners[j], q = corners[i];
        bool crosses = ((p.y < y && q.y > y) || (p.y > y && q.y < y)) &&
                       x - p.x < (y - p.y) * (q.x - p.x) / (q.y - p.y);
        // A corner exactly at this height counts once: with the edge that comes from above it.
        bool touches = (p.y == y && p.x > x && q.y < y) || (q.y == y && q.x > x && p.y < y);
        if (crosses || touches) inside = !inside;
    }
    return inside;
}

// Gives each hit as a multiple of direction, negative behind the start. A hit on a corner is found
// by both of its edges.
std::vector<double> Polygon::intersectionsWithRay(Point from, Point direction) const {
    std::vector<double> found;
    for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        Point edge = corners[i] - corners[j], way = corners[i] - from;
        double parallel = det(direction, edge);
        if (parallel != 0) {
            // Solves way = t * direction + onEdge * edge. From (0,0) along (1,0), the edge from
            // (2,-1) to (2,1) gives parallel 2, onEdge 1/2 and t = 4 / 2 = 2.
            double onEdge = det(direction, way) / parallel;
            if (onEdge >= 0 && onEdge <= 1) found.push_back(det(way, edge) / parallel);
        } else if (det(direction, corners[j] - from) == 0) {
            // The edge lies on the ray's line, so the larger projection of its two ends stands for
            // it. It's on the same scale as the other hits when direction has length 1.
            found.push_back(std::max(pairkit::dot(direction, corners[j] - from), pairkit::dot(direction, way)));
        }
    }
    return found;
}

std::optional<double> Polygon::intersectsRay(Point from, Point direction) const {
    std::vector<double> found = intersectionsWithRay(from, direction);
    if (found.empty()) return {};
    return *std::min_element(found.begin(), found.end());
}

// Cuts off one corner after the other that has no other corner inside its triangle.
template <class Function>
void Polygon::clipEars(Function emit) const {
    std::size_t n = corners.size();
    if (n < 3) throw std::runtime_error("Cannot triangulate polygon");
    // The remaining outline is a ring linked by next and previous, so cutting off a corner changes
    // two links and moves no points.
    std::vector<std::size_t> next(n), previous(n), hollow;
    for (std::size_t i = 0; i < n; ++i) {
        next[i] = (i + 1) % n;
        previous[i] = (i + n - 1) % n;
        if (turn(corners[previous[i]], corners[i], corners[next[i]]) < 0) hollow.push_back(i);
    }
    auto isEar = [&](std::size_t p, std::size_t q, std::size_t r) {
        if (turn(corners[p], corners[q], corners[r]) < 0) return false;
        // Looking at hollow corners is enough, for if any corner lies inside the triangle, a
        // hollow one does too. One that has lost its hollow through earlier cuts stays listed,
        // which only makes the test stricter.
        return std::none_of(hollow.begin(), hollow.end(), [&](std::size_t i) {
            return i != p && i != q && i != r && isInTriangle(corners[i], corners[p], corners[q], corners[r]);
        });
    };
    std::size_t q = 0, left = n, skipped = 0;
    for (; left > 3; q = next[q]) {
        std::size_t p = previous[q], r = next[q];
        if (isEar(p, q, r)) {
            emit(corners[p], corners[q], corners[r]);
            next[p] = r;
            previous[r] = p;
            // The corner has left the ring and must no longer block other ears.
            std::erase(hollow, q);
            --left;
            skipped = 0;
        } else if (++skipped > left) {
            // More corners in a row have failed than are left, so a whole round found no ear and
            // the loop would never end.
            throw std::runtime_error("Cannot triangulate polygon");
        }
    }
    // With n - 3 ears cut, these last three corners make n - 2 triangles in all.
    emit(corners[previous[q]], corners[q], corners[next[q]]);
}

// Fewer than three corners make clipEars throw.
std::vector<Polygon> Polygon::triangulate() const {
    if (corners.size() == 3) return {*this};
    std::vector<Polygon> triangles;
    clipEars([&](Point p, Point q, Point r) { triangles.push_back(Polygon({p, q, r})); });
    return triangles;
}

// Corners are written out anew for each triangle, not shared: a square gives 6 vertices, and with
// offset 6 the indices 6 to 11. Indices have 16 bits, so those past 65535 wrap round.
Polygon::Triangles Polygon::triangulateToIndices(int offset) const {
    Triangles result;
    if (corners.size() == 3) result.vertices = corners;
    else clipEars([&](Point p, Point q, Point r) { result.vertices.insert(result.vertices.end(), {p, q, r}); });
    for (std::size_t i = 0; i < result.vertices.size(); ++i)
        result.indices.push_back(static_cast<std::uint16_t>(static_cast<int>(i) + offset));
    return result;
}

// Joins at the first shared edge found; its ends must be exactly equal in both outlines. Returns
// nothing when there is none.
std::optional<Polygon> Polygon::mergedWith(const Polygon& other) const {
    const std::vector<Point>& theirs = other.corners;
    std::size_t n = corners.size(), m = theirs.size();
    for (std::size_t q = 0; q < m; ++q)
        for (std::size_t p = 0; p < n; ++p) {
            // The shared edge runs the other way round in the other polygon.
            if (!(corners[p] == theirs[q]) || !(corners[(p + 1) % n] == theirs[(q + m - 1) % m])) continue;
            std::vector<Point> merged(corners.begin(), corners.begin() + p);
            // Stops before their last corner, which is our p + 1 and follows from our own list.
            // Two triangles thus give 2 + 2 = 4 corners, and the constructor drops those that have
            // become straight.
            for (std::size_t i = 0; i + 1 < m; ++i) merged.push_back(theirs[(q + i) % m]);
            merged.insert(merged.end(), corners.begin() + p + 1, corners.end());
            return Polygon(merged);
        }
    return {};
}

std::vector<Polygon> Polygon::splitConvex() const {
    if (corners.size() <= 3 || isConvex()) return {*this};
    std::vector<Polygon> pieces = triangulate();
    std::erase_if(pieces, [](const Polygon& piece) { return !piece.isLegal(); });  // ears may be flat
    // Each piece grows greedily by the later ones as long as it stays convex. After a merge k
    // stands still, because the next piece has moved into its place.
    for (std::size_t i = 0; i < pieces.size(); ++i)
        for (std::size_t k = i + 1; k < pieces.size();) {
            std::optional<Polygon> merged = pieces[i].mergedWith(pieces[k]);
            if (!merged || !merged->isLegal() || !merged->isConvex()) {
                ++k;
                continue;
            }
            pieces[i] = *merged;
            pieces.erase(pieces.begin() + k);
        }
    return pieces;
}

std::vector<double> Polygon::totable() const {
    std::vector<double> flat;
    for (Point p : corners) flat.insert(flat.end(), {p.x, p.y});
    return flat;
}

// Only the order of the corners is reversed; x still comes before y in each pair.
std::vector<double> Polygon::totable_reverse() const {
    std::vector<double> flat;
    for (auto p = corners.rbegin(); p != corners.rend(); ++p) flat.insert(flat.end(), {p->x, p->y});
    return flat;
}

}  // namespace lib
