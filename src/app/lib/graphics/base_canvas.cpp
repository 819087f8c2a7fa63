#include "app/lib/graphics/base_canvas.h"

#include "app/lib/graphics/canvas_utility.h"
#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "platform/drawing/texture.h"

namespace app {

using platform::Mesh;
using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

constexpr double curveStep = 1;  // units between two samples of a curve
constexpr double overDraw = 3;   // width of a line's soft rim

}  // namespace

// ---- The surface ----

BaseCanvas::Surface BaseCanvas::imageOf(Ref<platform::Canvas> texture) {
    auto image = platform::make<platform::Rect>(texture ? texture->width() : 0, texture ? texture->height() : 0);
    image->fill().setTexture(texture);
    return {image, texture};
}

BaseCanvas::BaseCanvas(double width, double height, std::optional<BaseBrush> brush)
    : BaseCanvas(imageOf(platform::Canvas::create(width, height)), std::move(brush)) {}

BaseCanvas::BaseCanvas(Surface surface, std::optional<BaseBrush> given)
    : brush(given ? std::move(*given) : BaseBrush()), view(surface.view), texture(surface.texture) {
    if (view && !view->parent()) insert(view);
    if (given) listenToTouches();
}

void BaseCanvas::paint(platform::DisplayObject* object, double x, double y) {
    Ref<platform::DisplayObject> kept(object);
    const platform::DisplayObject* parent = object->parent();
    const lib::Scale own = lib::absGetWorldScale(this), above = parent ? lib::absGetWorldScale(parent) : lib::Scale();
    object->setPosition(view->contentToLocal({x, y}));
    object->setRotation(object->rotation() + (parent ? lib::getWorldRotation(parent) : 0) -
                        lib::getWorldRotation(this));
    object->setScale(object->xScale() * above.x / own.x, object->yScale() * above.y / own.y);
    dirty = true;
    if (!texture) return;
    texture->draw(object);
    invalidate();
}

void BaseCanvas::invalidate() {
    if (texture) texture->refresh();
}

void BaseCanvas::clear() {
    if (!texture) return;
    texture->discardObjects();
    texture->clear();
    dirty = true;
}

// ---- Strokes ----

void BaseCanvas::listenToTouches() {
    listen<TouchEvent>(this, [this](TouchEvent& event) { return touch(event); });
}

void BaseCanvas::setBrush(const BaseBrush& value) {
    if (&value != &brush) brush = value;
    listenToTouches();
}

void BaseCanvas::setMode(BrushMode value) {
    mode = value;
    brush.setMode(value);
}

bool BaseCanvas::touch(TouchEvent& event) {
    if (!drawable) return false;
    const Point at{event.x, event.y};
    finger = event.id;
    if (event.phase == TouchPhase::began) {
        platform::touches().setFocus(this, finger);
        addPoint(at.x, at.y);
        lastP = at;
        noTracking = true;
        return true;
    }
    if (event.phase == TouchPhase::moved) {
        if (!isFocused) platform::touches().setFocus(this, finger);
        isFocused = true;
        if (!lastP) lastP = at;
        addPoint(at.x, at.y);
        drawPoints();
        return true;
    }
    if (noTracking) drawMeshElement(at.x, at.y);
    endStroke(at);
    return true;
}

void BaseCanvas::endStroke(Point at) {
    forgetStroke();
    onDrawRelease(at.x, at.y);
    letGo();
}

void BaseCanvas::forgetStroke() {
    points.clear();
    smoothPoints.clear();
    lastP.reset();
    connectingLine.reset();
}

void BaseCanvas::letGo() {
    if (platform::touches().focus(finger) == this) platform::touches().setFocus(nullptr, finger);
    isFocused = false;
}

void BaseCanvas::clearData() {
    forgetStroke();
    letGo();
}

void BaseCanvas::drawPoints() {
    if (!calculateSmoothLinePointsDirectly(points, brush, smoothPoints, lastP)) return;
    points.erase(points.begin(), points.end() - 2);
    if (smoothPoints.size() < 2) return;  // a single one waits for the next move
    drawMeshPoints(std::exchange(smoothPoints, {}));
}

bool BaseCanvas::calculateSmoothLinePointsDirectly(const Points& points, const BaseBrush& with, Points& samples,
                                                   std::optional<Point>& last) const {
    if (points.size() < 3) return false;
    if (!last) last = points.front();
    const double distance = with.getDistance();
    const double step = distance < curveStep ? 0.75 * distance : curveStep;
    for (std::size_t i = 2; i < points.size(); ++i) {
        const Point corner = points[i - 1];
        const Point from = (points[i - 2] + corner) * 0.5, to = (corner + points[i]) * 0.5;
        const double count = std::max(1.0, std::floor(lib::lengthOf(from, to) / step));
        for (int k = 0; k < count; ++k) {
            const double t = k / count, rest = 1 - t;
            const Point sample = from * (rest * rest) + corner * (2 * t * rest) + to * (t * t);
            const Point way = sample - *last;
            if (way.x * way.x + way.y * way.y < distance * distance) continue;
            samples.push_back(sample);
            last = sample;
        }
    }
    return true;
}

// ---- Stamps ----

void BaseCanvas::paintStamps(const Points& samples) { drawMeshPointsDirectly(samples, brush); }

void BaseCanvas::drawMeshPoints(const Points& samples) {
    for (Point p : samples) {
        noTracking = false;
        onDraw(p.x, p.y);
    }
    paintStamps(samples);
}

Ref<Mesh> BaseCanvas::drawMeshPointsDirectly(const Points& samples, const BaseBrush& with, platform::Group* group) {
    using canvas_utility::mostStamps;
    Ref<Mesh> mesh;
    for (std::size_t from = 0; from < samples.size(); from += mostStamps) {
        const std::size_t to = std::min(from + mostStamps, samples.size());
        const auto stamps = canvas_utility::stamp(Points(samples.begin() + from, samples.begin() + to), with);
        mesh = stamps.mesh;
        if (!group) {
            paint(mesh, stamps.middle.x, stamps.middle.y);
            continue;
        }
        mesh->setPosition(stamps.middle);
        group->insert(mesh);
    }
    return mesh;
}

Ref<Mesh> BaseCanvas::drawPointsDirectly(const Points& points, const BaseBrush& with, platform::Group* group) {
    Points samples;
    std::optional<Point> last;
    calculateSmoothLinePointsDirectly(points, with, samples, last);
    return drawMeshPointsDirectly(samples, with, group);
}

void BaseCanvas::drawMeshElement(double x, double y) { drawMeshPointsDirectly({{x, y}}, brush); }

Ref<Mesh> BaseCanvas::cloneMesh(const Mesh& mesh, const BaseBrush& with) {
    auto copy = platform::make<Mesh>(mesh.vertices(), mesh.indices());
    if (with.alphaChange) copy->setAlpha(with.alphaValue);
    with.apply(*copy);
    return copy;
}

// ---- Lines ----

void BaseCanvas::drawMeshLines(const Points& points) {
    if (points.empty()) return;
    const double half = brush.size / 2, rim = std::min(overDraw, half);
    std::vector<Mesh::Vertex> vertices;
    std::vector<std::uint16_t> triangles;
    // The picture is opaque at 1, 1 and clear at 0, 0.
    auto corner = [&](Point p, float solid) {
        vertices.push_back({.x = float(p.x), .y = float(p.y), .u = solid, .v = solid});
    };
    Point before = points.front();
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Point p = points[i], way = p - before;
        onDraw(p.x, p.y);
        if (std::abs(way.x) <= 0.0001 && std::abs(way.y) <= 0.0001) continue;
        const Point side = Point{-way.y, way.x} * (1 / lib::lengthOf(before, p));
        auto edgeAt = [&](Point at) {
            return Edge{at + side * half, at - side * half, at + side * (half + rim), at - side * (half + rim)};
        };
        const Edge from = connectingLine.value_or(edgeAt(before)), to = edgeAt(p);
        const auto first = static_cast<std::uint16_t>(vertices.size());
        for (Point each : {from.left, from.right, to.left, to.right}) corner(each, 1);
        for (Point each : {from.rimLeft, to.rimLeft, from.rimRight, to.rimRight}) corner(each, 0);
        for (int index : {0, 1, 2, 1, 2, 3, 4, 0, 5, 0, 5, 2, 1, 6, 3, 6, 3, 7})
            triangles.push_back(static_cast<std::uint16_t>(first + index));
        connectingLine = to;
        before = p;
    }
    if (vertices.empty()) return;
    platform::Bounds box;
    for (const Mesh::Vertex& each : vertices) box.add(Point{each.x, each.y});
    const Point middle = box.centre();
    for (Mesh::Vertex& each : vertices) each.x -= float(middle.x), each.y -= float(middle.y);
    auto line = platform::make<Mesh>(std::move(vertices), std::move(triangles));
    lib::fillWithPaintTable(line, brush.defaultFill);
    line->setFillColor(brush.color);
    paint(line, middle.x, middle.y);
}

// ---- Marks for whoever looks for a fault ----

void BaseCanvas::drawArrow(double x, double y) {
    auto arrow = lib::newPicture("assets/test/arrow.png", 64, 64);
    arrow->setFillColor({1, 0, 0, 1});
    if (points.size() > 1) {
        const Point way = points.back() - points[points.size() - 2];
        if (way.x != 0 || way.y != 0) arrow->setRotation(lib::angleOf({1, 0}, way));
    }
    paint(arrow, x, y);
}

void BaseCanvas::drawDebugDot(double x, double y) {
    auto dot = platform::make<platform::Circle>(8);
    dot->setFillColor({1, 0, 0, 1});
    paint(dot, x, y);
}

}  // namespace app
