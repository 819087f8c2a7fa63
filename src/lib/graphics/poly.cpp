#include "lib/graphics/poly.h"

#include "lib/collections/data_manager.h"
#include "lib/graphics/outline_trace.h"
#include "lib/math/mathlib.h"
#include "lib/ui/image_maker.h"
#include "lib/utils/util.h"

namespace lib {

using platform::DisplayObject;
using platform::Folder;
using platform::Json;

namespace {

std::vector<Point> boxOf(double width, double height) {
    double x = width / 2, y = height / 2;
    return {{-x, -y}, {x, -y}, {x, y}, {-x, y}};
}

// Empty when the list is no list of points.
std::vector<Point> pointsOf(const Json& numbers) {
    if (!numbers.is_array() || numbers.size() % 2) return {};
    std::vector<double> flat;
    for (const Json& number : numbers) {
        if (!number.is_number() || !std::isfinite(number.get<double>())) return {};
        flat.push_back(number.get<double>());
    }
    return math::tableToPoints(flat);
}

// Nothing when the picture has no outline file.
std::optional<std::vector<Point>> savedOutline(const std::string& path) {
    if (!path.ends_with(".png")) return {};
    std::string file = path.substr(0, path.size() - 4) + "_outline.json";
    if (!Data::existsCompatibly(file, Folder::resource)) return {};
    return pointsOf(Data::loadJson(file, Folder::resource).value_or(Json()));
}

std::vector<Point> readOutline(const std::string& path, double coarseness) {
    platform::Ref<platform::Rect> picture = imageMaker()(path);
    if (!picture) return {};
    double width = picture->width(), height = picture->height();
    const auto saved = savedOutline(path);
    std::vector<Point> line = saved ? *saved : traceOutline(picture->fill().texture(), {width, height}, coarseness);
    picture->removeSelf();
    for (Point& p : line) p = p - Point{width / 2, height / 2};
    return line.size() < 3 ? boxOf(width, height) : line;
}

const std::vector<Point>& outlineOf(const std::string& path, double coarseness) {
    static std::map<std::pair<std::string, double>, std::vector<Point>> known;
    auto found = known.find({path, coarseness});
    if (found == known.end()) found = known.emplace(std::pair{path, coarseness}, readOutline(path, coarseness)).first;
    return found->second;
}

std::vector<Point> scaled(std::vector<Point> points, double scale) {
    for (Point& p : points) p = p * scale;
    return points;
}

}  // namespace

Poly::Poly(std::vector<Point> vertices, DisplayObject* target)
    : given(std::move(vertices)), shape(given), target(target) {}

std::optional<Poly> Poly::fromJson(const Json& vertices, DisplayObject* target) {
    Poly poly(pointsOf(vertices), target);
    if (!poly.shape.isLegal()) return {};
    return poly;
}

Poly Poly::createByImage(const std::string& path, double coarseness, DisplayObject* target, double scale) {
    return Poly(scaled(outlineOf(path, coarseness), scale), target);
}

Poly Poly::createByWH(double width, double height, DisplayObject* target, double scale) {
    return Poly(boxOf(width * scale, height * scale), target);
}

Poly Poly::cloneAndTranslate(double dx, double dy) const {
    std::vector<Point> moved = shape.vertices();
    for (Point& p : moved) p = p + Point{dx, dy};
    return Poly(std::move(moved), target.get());
}

Point Poly::toLocal(Point content) const { return target ? target->contentToLocal(content) : content; }

std::vector<Point> Poly::onScreen(double scale) const {
    std::vector<Point> points = scaled(shape.vertices(), scale);
    if (target)
        for (Point& p : points) p = target->localToContent(p);
    return points;
}

bool Poly::contains(double x, double y) const {
    Point p = toLocal({x, y});
    return shape.contains(p.x, p.y);
}

bool Poly::containsPolygon(const Poly& other, double scale) const {
    std::vector<Point> corners = other.onScreen(scale);
    return std::all_of(corners.begin(), corners.end(), [this](Point p) { return contains(p.x, p.y); });
}

bool Poly::containsByPolygons(const std::vector<const Poly*>& others, double scale) const {
    std::vector<Point> corners = onScreen(scale);
    auto isCovered = [&](Point p) {
        return std::any_of(others.begin(), others.end(), [p](const Poly* other) { return other->contains(p.x, p.y); });
    };
    auto covered = std::count_if(corners.begin(), corners.end(), isCovered);
    return covered * 10 > static_cast<long>(corners.size()) * 9;
}

std::optional<Poly::Hit> Poly::findIntersection(Point p1, Point p2) const {
    const std::vector<Point>& corners = shape.vertices();
    Point a = toLocal(p1), b = toLocal(p2);
    for (std::size_t to = 0, from = corners.size() - 1; to < corners.size(); from = to++)
        if (auto point = util::findIntersection(a, b, corners[from], corners[to])) return Hit{*point, from, to};
    return {};
}

bool ExtraTouchArea::contains(double x, double y) const {
    return std::any_of(arrays.begin(), arrays.end(), [=](const Poly& poly) { return poly.contains(x, y); });
}

ExtraTouchArea createExtraTouchArea(const Poly& poly, DisplayObject* target, double width) {
    constexpr double outwards = 20, tolerance = 20;
    ExtraTouchArea area{{poly}};
    std::vector<Point> corners = math::douglasPeucker(poly.getPolygonVertices(), tolerance);
    for (std::size_t i = 0; i < corners.size(); ++i) {
        Point from = corners[i], to = corners[(i + 1) % corners.size()];
        util::Segment outer = util::offset(width < 0 ? outwards : -outwards, from, to);
        util::Segment inner = util::offset(width, from, to);
        Poly band({outer.a, inner.a, inner.b, outer.b}, target);
        if (band.polygon().isLegal()) area.arrays.push_back(std::move(band));
    }
    return area;
}

}  // namespace lib
