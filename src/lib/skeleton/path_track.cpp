/*
 * Measures a chain of cubic curves and finds the point and direction at a distance along it. build
 * cuts each curve into equal steps of its parameter and stores the running distances; at looks up
 * first the curve, then the step, and turns the distance back into a parameter for on. build must
 * have produced at least one curve before at is called.
 */
#include "lib/skeleton/path_track.h"

#include <algorithm>

#include "lib/skeleton/attachment.h"

namespace lib::skeleton {

namespace {

Point pointOn(const std::array<Point, 4>& p, double t) {
    double u = 1 - t;
    return p[0] * (u * u * u) + p[1] * (3 * u * u * t) + p[2] * (3 * u * t * t) + p[3] * (t * t * t);
}

}  // namespace

void PathTrack::build(const PathAttachment& path, const std::vector<double>& world) {
    curves.clear();
    total = 0;
    isClosed = path.isClosed;
    // Six numbers a knot: the handle before it, the knot itself and the handle after it, each as x
    // and y.
    int knots = static_cast<int>(world.size()) / 6;
    int count = isClosed ? knots : knots - 1;
    auto vertex = [&](int index) {
        // Wraps the last curve of a closed path to its start: with 3 knots, curve 2 takes vertices
        // 7, 8, 0 and 1. An open path leaves its first and last handle unused.
        index %= knots * 3;
        return Point{world[index * 2], world[index * 2 + 1]};
    };
    for (int i = 0; i < count; ++i) {
        Curve curve;
        for (int k = 0; k < 4; ++k) curve.points[k] = vertex(i * 3 + 1 + k);
        curve.distances[0] = 0;
        Point last = curve.points[0];
        for (int piece = 1; piece <= pieces; ++piece) {
            Point next = pointOn(curve.points, static_cast<double>(piece) / pieces);
            curve.distances[piece] = curve.distances[piece - 1] + lengthOf(next - last);
            last = next;
        }
        curve.start = total;
        curve.length = curve.distances[pieces];
        if (!path.hasConstantSpeed) {
            // As the editor measured it, with equal steps of the parameter.
            double end = i < static_cast<int>(path.lengths.size()) ? path.lengths[i] : total;
            // The lengths are running totals: 30 and 80 give curves of 30 and 50. A curve without
            // an entry gets length 0.
            curve.length = std::max(0.0, end - total);
            for (int piece = 0; piece <= pieces; ++piece) curve.distances[piece] = curve.length * piece / pieces;
        }
        total += curve.length;
        curves.push_back(curve);
    }
    double setupLength = count > 0 && count <= static_cast<int>(path.lengths.size()) ? path.lengths[count - 1] : 0;
    // A path that measures 160 now and 80 in the setup has a scale of 2.
    scaleValue = setupLength > 0 ? total / setupLength : 1;
}

PathTrack::Place PathTrack::on(const Curve& curve, double t) const {
    const auto& p = curve.points;
    double u = 1 - t;
    // The derivative without its factor of 3, since only the direction matters.
    Point way = (p[1] - p[0]) * (u * u) + (p[2] - p[1]) * (2 * u * t) + (p[3] - p[2]) * (t * t);
    // A handle that lies on its knot gives no direction there: take that of the next point.
    if (lengthOf(way) < 1e-6) way = t < 0.5 ? p[2] - p[0] : p[3] - p[1];
    if (lengthOf(way) < 1e-6) way = p[3] - p[0];
    return {pointOn(p, t), angleOf(way)};
}

PathTrack::Place PathTrack::at(double distance) const {
    // On a loop of 100, -30 becomes 70 and 130 becomes 30.
    if (isClosed && total > 0) distance -= std::floor(distance / total) * total;
    if (distance < 0 || distance > total) {
        Place end = distance < 0 ? on(curves.front(), 0) : on(curves.back(), 1);
        double beyond = distance < 0 ? distance : distance - total;
        end.point = end.point + turned({beyond, 0}, end.direction);
        return end;
    }
    // Finds the last curve that starts at or before the distance. Searching from the second one
    // keeps next - 1 valid.
    auto next = std::upper_bound(curves.begin() + 1, curves.end(), distance,
                                 [](double value, const Curve& curve) { return value < curve.start; });
    const Curve& curve = *(next - 1);
    distance -= curve.start;
    // Leaves out the last entry so that piece[1] exists even at the curve's very end.
    auto piece = std::upper_bound(curve.distances.begin() + 1, curve.distances.end() - 1, distance) - 1;
    double width = piece[1] - piece[0];
    double within = width > 0 ? std::min(1.0, (distance - piece[0]) / width) : 0;
    // If step 4 spans 10 to 14, a distance of 11 lies 0.25 into it, and the parameter is 4.25 /
    // 16.
    return on(curve, (static_cast<double>(piece - curve.distances.begin()) + within) / pieces);
}

}  // namespace lib::skeleton
