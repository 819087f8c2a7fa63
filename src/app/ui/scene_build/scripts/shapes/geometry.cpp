#include "app/ui/scene_build/scripts/shapes/geometry.h"

namespace app::parts::geometry {

double area(const Points& polygon) {
    double twice = 0;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Point a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        twice += a.x * b.y - a.y * b.x;
    }
    return twice / 2;
}

Points box(double left, double top, double right, double bottom) {
    return {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
}

Points inset(const ShapeSize& size, double by) {
    const double x = std::max(size.width / 2 - by, 1.0), y = std::max(size.height / 2 - by, 1.0);
    return box(-x, -y, x, y);
}

int steps(double sweep, double radius, double arcLength) {
    return std::max(1, static_cast<int>(std::floor(sweep * radius / arcLength + 0.5)));
}

Points arc(Point middle, double radius, double from, double to, int steps) {
    Points points;
    for (int i = 0; i <= steps; ++i) {
        const double angle = i == steps ? to : from + (to - from) * i / steps;
        points.push_back(middle + Point{radius * std::cos(angle), radius * std::sin(angle)});
    }
    return points;
}

Points mirrored(Points points, double signX, double signY) {
    for (Point& p : points) p = {p.x * signX, p.y * signY};
    return points;
}

Points turned(Points points, double angle) {
    const double c = std::cos(angle), s = std::sin(angle);
    for (Point& p : points) p = {p.x * c - p.y * s, p.x * s + p.y * c};
    return points;
}

std::vector<Points> genFixturePolygons(const Points& outer, const Points& inner) {
    std::vector<Points> pieces;
    for (std::size_t i = 0; i + 1 < outer.size(); ++i)
        pieces.push_back({outer[i], outer[i + 1], inner[i + 1], inner[i]});
    return pieces;
}

std::vector<Points> fan(Point from, const Points& line) {
    std::vector<Points> pieces;
    for (std::size_t i = 0; i + 1 < line.size(); ++i) pieces.push_back({from, line[i], line[i + 1]});
    return pieces;
}

void append(std::vector<Points>& pieces, const std::vector<Points>& more) {
    pieces.insert(pieces.end(), more.begin(), more.end());
}

void Outline::add(Point p) {
    if (points.empty() || std::hypot(p.x - points.back().x, p.y - points.back().y) > nearest) points.push_back(p);
}

// In whole degrees. What is left of the last step stays out.
void Outline::addArc(Point middle, double radius, double from, double to, double arcLength) {
    const double step = wholeDegrees(arcLength, radius);
    for (double angle = from; angle <= to + 1e-9; angle += step)
        add(middle + Point{radius * std::cos(angle * M_PI / 180), radius * std::sin(angle * M_PI / 180)});
}

Points Outline::closed() {
    if (points.size() > 1 && std::hypot(points.back().x - points[0].x, points.back().y - points[0].y) <= nearest)
        points.pop_back();
    return points;
}

double wholeDegrees(double arcLength, double radius) {
    return std::clamp(std::floor(arcLength * 180 / (M_PI * radius) + 0.5), 1.0, 360.0);
}

bool isBetween(double value, double low, double high) {
    constexpr double rounding = 1e-6;
    return value >= low - rounding && value <= high + rounding;
}

}  // namespace app::parts::geometry
