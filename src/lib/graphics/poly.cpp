/*
 * Makes outlines from pictures, sizes, path files and lists of numbers, and tells how points and
 * segments lie to them. A picture's line comes from a saved file or a trace, is moved so that the
 * picture's middle is at 0, 0, and is then scaled, while the size kept with it stays unscaled.
 * Outlines are held in their target's own coordinates: questions carry points from content into
 * the target, or corners the other way, so a target that moves needs no new outline.
 */
#include "lib/graphics/poly.h"

#include <sstream>

#include "lib/collections/data_manager.h"
#include "lib/graphics/outline_trace.h"
#include "lib/graphics/path_outline.h"
#include "lib/math/mathlib.h"
#include "lib/screen.h"
#include "lib/ui/image_maker.h"
#include "lib/utils/util.h"
#include "platform/drawing/picture_variant.h"
#include "platform/files/files.h"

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
    // A file that can't be used gives an empty list, not nothing: centred() then takes the
    // picture's box, and no pixels are traced.
    return pointsOf(Data::loadJson(file, Folder::resource).value_or(Json()));
}

// Around the middle of what is shown; its box when there is no line.
Poly::Outline centred(std::vector<Point> line, Point size) {
    // In a picture of 64 by 32 the corner at 64, 32 goes to 32, 16. The box is built around 0, 0
    // already and isn't moved.
    for (Point& p : line) p = p - size * 0.5;
    return {line.size() < 3 ? boxOf(size.x, size.y) : line, size};
}

Poly::Outline readOutline(const std::string& path, double coarseness) {
    const platform::Ref<platform::Rect> picture = imageMaker()(path);
    if (!picture) return {};
    if (auto saved = savedOutline(path)) return centred(std::move(*saved), {picture->width(), picture->height()});
    return Poly::genOutlineBySprite(*picture, coarseness);
}

std::vector<Point> scaled(std::vector<Point> points, double scale) {
    for (Point& p : points) p = p * scale;
    return points;
}

}  // namespace

// The shape copies `given` once that is filled, which relies on `given` being declared before it
// in the class.
Poly::Poly(std::vector<Point> vertices, DisplayObject* target)
    : given(std::move(vertices)), shape(given), target(target) {}

std::optional<Poly> Poly::fromJson(const Json& vertices, DisplayObject* target) {
    Poly poly(pointsOf(vertices), target);
    if (!poly.shape.isLegal()) return {};
    return poly;
}

Poly::Outline Poly::genOutlineByImage(const std::string& path, double coarseness, double scale) {
    // The scale is not part of the key: entries are kept unscaled, and each call scales a copy.
    // They last as long as the program, as does the empty one of a missing picture, so a file that
    // changes later isn't read again.
    static std::map<std::pair<std::string, double>, Outline> known;
    auto found = known.find({path, coarseness});
    if (found == known.end()) found = known.emplace(std::pair{path, coarseness}, readOutline(path, coarseness)).first;
    return {scaled(found->second.points, scale), found->second.wh};
}

Poly::Outline Poly::genOutlineBySprite(const platform::Rect& sprite, double coarseness, double scale) {
    const Point size{sprite.width(), sprite.height()};
    const platform::Fill& fill = sprite.fill();
    Outline outline = centred(traceOutline(fill.texture(), size, coarseness, fill.frame()), size);
    return {scaled(std::move(outline.points), scale), size};
}

Poly Poly::createByImage(const std::string& path, double coarseness, DisplayObject* target, double scale) {
    Outline outline = genOutlineByImage(path, coarseness, scale);
    Poly poly(std::move(outline.points), target);
    poly.wh = outline.wh;
    poly.filePath = path;
    return poly;
}

Poly Poly::createBySprite(const platform::Rect& sprite, double coarseness, DisplayObject* target, double scale) {
    Outline outline = genOutlineBySprite(sprite, coarseness, scale);
    Poly poly(std::move(outline.points), target);
    poly.wh = outline.wh;
    if (sprite.fill().texture()) poly.filePath = platform::plainPicture(sprite.fill().texture()->path());
    return poly;
}

Poly Poly::createByWH(double width, double height, DisplayObject* target, double scale) {
    // 100 by 50 at a scale of 0.5 puts the corners 25 and 12.5 from the middle, while wh stays 100
    // by 50.
    Poly poly(boxOf(width * scale, height * scale), target);
    poly.wh = {width, height};
    return poly;
}

Poly Poly::createByBox(const std::string& path, DisplayObject* target, double scale) {
    const platform::Ref<platform::Rect> picture = imageMaker()(path);
    Poly poly = picture ? createByWH(picture->width(), picture->height(), target, scale) : Poly({}, target);
    poly.filePath = path;
    return poly;
}

Poly Poly::createByPSD(const std::string& pathFile, DisplayObject* target, double scale) {
    return Poly(genOutlineByPSD(pathFile, scale), target);
}

std::vector<Poly> Poly::createOffset(const std::string& file, DisplayObject* target, double scale) {
    std::vector<Poly> polygons;
    std::istringstream text(platform::files::read(file, Folder::resource).value_or(""));
    for (std::string polygon; std::getline(text, polygon, '|');) {
        std::vector<Point> points;
        std::istringstream list(polygon);
        for (std::string point; std::getline(list, point, ';');) {
            const std::size_t comma = point.find(',');
            // A piece without a comma, such as a line break after the last semicolon, is no point.
            // Below, reading x stops by itself at the comma.
            if (comma == std::string::npos) continue;
            points.push_back(Point{std::atof(point.c_str()), std::atof(point.c_str() + comma + 1)} *
                             (screen::IPAD_SCALE * scale));
        }
        if (!points.empty()) polygons.emplace_back(std::move(points), target);
    }
    return polygons;
}

std::vector<platform::Fixture> Poly::toTriangles(const platform::Group* group, const platform::Fixture& like) const {
    std::vector<platform::Fixture> fixtures;
    for (const Polygon& triangle : shape.triangulate()) {
        fixtures.push_back(like);
        // The copy brings the polygon of `like` with it, which has to go before the triangle's
        // corners come in. These pass from the target through content into the group, as both
        // stand at this moment.
        fixtures.back().polygon.clear();
        for (const Point corner : triangle.vertices())
            fixtures.back().polygon.push_back(group->contentToLocal(toContent(corner)));
    }
    return fixtures;
}

platform::Ref<platform::Mesh> Poly::convertToMesh() const {
    Polygon::Triangles triangles = shape.triangulateToIndices();
    std::vector<platform::Mesh::Vertex> corners;
    // u and v run from 0 to 1 over the visible area: a corner at L gets u = 0, one half of RW
    // further on 0.5. They follow from the outline's own coordinates, not from where the target
    // stands.
    for (const Point p : triangles.vertices)
        corners.push_back({.x = static_cast<float>(p.x),
                           .y = static_cast<float>(p.y),
                           .u = static_cast<float>((p.x - screen::L) / screen::RW),
                           .v = static_cast<float>((p.y - screen::T) / screen::RH)});
    return platform::make<platform::Mesh>(std::move(corners), std::move(triangles.indices));
}

// The copy keeps the target but not wh and filePath, and starts from the polygon's vertices, not
// from `given`.
Poly Poly::cloneAndTranslate(double dx, double dy) const {
    std::vector<Point> moved = shape.vertices();
    for (Point& p : moved) p = p + Point{dx, dy};
    return Poly(std::move(moved), target.get());
}

Point Poly::toContent(Point own) const { return target ? target->localToContent(own) : own; }
Point Poly::toLocal(Point content) const { return target ? target->contentToLocal(content) : content; }

std::vector<Point> Poly::onScreen(double scale) const {
    // Scaled before the target places them, so the corners draw in towards the target's 0, 0 and
    // not towards that of the stage.
    std::vector<Point> points = scaled(shape.vertices(), scale);
    if (target)
        for (Point& p : points) p = target->localToContent(p);
    return points;
}

bool Poly::contains(double x, double y) const {
    Point p = toLocal({x, y});
    return shape.contains(p.x, p.y);
}

// Only corners are tested, which is enough where this outline is convex. A polygon without corners
// counts as contained.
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
    // Whole numbers keep the limit exact: 19 of 20 corners are enough (190 > 180), 9 of 10 are not
    // (90 > 90 fails), and no corners give false. Different corners may be covered by different
    // polygons.
    return covered * 10 > static_cast<long>(corners.size()) * 9;
}

std::optional<Poly::Hit> Poly::findIntersection(Point p1, Point p2) const {
    const std::vector<Point>& corners = shape.vertices();
    Point a = toLocal(p1), b = toLocal(p2);
    // `from` trails `to` and starts at the last corner: four corners give the edges 3-0, 0-1, 1-2
    // and 2-3. The first one met ends the search. Without corners the loop never runs, so the
    // wrapped index isn't used.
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
    // Simplified first, so that small steps in the outline don't each get a band of their own.
    std::vector<Point> corners = math::douglasPeucker(poly.getPolygonVertices(), tolerance);
    for (std::size_t i = 0; i < corners.size(); ++i) {
        Point from = corners[i], to = corners[(i + 1) % corners.size()];
        // The outer side lies opposite to the inner one, whichever sign `width` has: -30 gives a
        // band from 20 to -30, 50 across.
        util::Segment outer = util::offset(width < 0 ? outwards : -outwards, from, to);
        util::Segment inner = util::offset(width, from, to);
        Poly band({outer.a, inner.a, inner.b, outer.b}, target);
        if (band.polygon().isLegal()) area.arrays.push_back(std::move(band));
    }
    return area;
}

}  // namespace lib
