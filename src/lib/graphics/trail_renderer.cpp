#include "lib/graphics/trail_renderer.h"

#include "lib/polygon/pairkit.h"
#include "platform/loop.h"

namespace lib {

using platform::Mesh;

namespace {

constexpr double leastStep = 5;
constexpr double rim = 1;                // the ribbon's edges fade out over this distance on either side
constexpr int acrossRibbon = 4;          // corners in a row: rim, ribbon, ribbon, rim
constexpr double sharpTurn = -0.9;       // cosine: beyond it the ribbon turns back instead of going round
constexpr std::size_t mostPoints = 8000;  // what a mesh can hold

// A row of corners across the ribbon. `side` reaches to its right edge.
void addRow(std::vector<Mesh::Vertex>& corners, Point middle, Point side, double halfWidth, double alpha) {
    for (double at : {-halfWidth - rim, -halfWidth + rim, halfWidth - rim, halfWidth + rim}) {
        Point p = middle + side * at;
        bool isEdge = std::abs(at) > halfWidth;
        corners.push_back({float(p.x), float(p.y), 0, 0, 1, 1, 1, isEdge ? 0 : float(alpha)});
    }
}

// Joins the last row to the next one.
void addStretch(std::vector<std::uint16_t>& triangles, std::size_t nextRow) {
    for (std::size_t i = 0; i + 1 < acrossRibbon; ++i) {
        std::size_t a = nextRow - acrossRibbon + i, b = nextRow + i;
        for (std::size_t corner : {a, a + 1, b, a + 1, b + 1, b}) triangles.push_back(static_cast<std::uint16_t>(corner));
    }
}

}  // namespace

TrailRenderer::TrailRenderer(platform::DisplayObject* target, const Options& options)
    : followed(target),
      parent(options.parent),
      trailAlpha(options.trailAlpha),
      halfTrackHeight(options.trackHeight / 2),
      fadeTime(options.fadeTime) {
    setColor(options.color);
}

TrailRenderer::~TrailRenderer() {
    platform::programEvents().unlisten<platform::FrameEvent>(this);
    clearTrail();
}

void TrailRenderer::setParent(platform::Group* group) {
    parent = group;
    clearTrail();
}

void TrailRenderer::setColor(const std::string& text) {
    color = platform::Color::fromHex(text);
    color.a *= static_cast<float>(trailAlpha);
    if (mesh) mesh->setFillColor(color);
}

void TrailRenderer::start() {
    if (std::exchange(started, true)) return;
    platform::programEvents().listen<platform::FrameEvent>(
        this, [this](const platform::FrameEvent& event) { enterFrame(event); });
}

void TrailRenderer::stop() {
    if (!std::exchange(started, false)) return;
    platform::programEvents().unlisten<platform::FrameEvent>(this);
    clearTrail();
    points.clear();
}

void TrailRenderer::enterFrame(const platform::FrameEvent& event) {
    if (target() && !target()->isRemoved()) addPoint(target()->position(), event.time);
    drawTrail();
    trailDisappearing(event.time);
}

void TrailRenderer::addPoint(Point point, double time) {
    if (!points.empty() && pairkit::dist(points.back().point, point) <= leastStep) return;
    points.push_back({point, time});
}

void TrailRenderer::addPointsEvenly(Point from, Point to, double spacing, double timeStep) {
    std::size_t old = points.size();
    double time = platform::now(), length = pairkit::dist(from, to);
    double step = std::max({spacing, 1.0, length / mostPoints});
    for (double at = step; at < length; at += step) addPoint(pairkit::lerp(at / length, from, to), time);
    addPoint(to, time);
    for (std::size_t i = old; i < points.size(); ++i)
        points[i].time += timeStep > 0 ? timeStep * static_cast<double>(i - old + 1) : timeStep;
}

void TrailRenderer::drawTrail() {
    if (points.size() < 2 || !parent) return;
    while (points.size() > mostPoints) points.pop_front();
    if (!mesh || mesh->isRemoved()) {
        mesh = parent->add<Mesh>(std::vector<Mesh::Vertex>{}, std::vector<std::uint16_t>{});
        mesh->setFillColor(color);
    }
    double length = 0, done = 0;
    for (std::size_t i = 1; i < points.size(); ++i) length += pairkit::dist(points[i - 1].point, points[i].point);

    std::vector<Mesh::Vertex>& corners = mesh->editVertices();
    corners.clear();
    std::vector<std::uint16_t> triangles;
    triangles.reserve(points.size() * 18);
    Point before = pairkit::normalize(points[1].point - points[0].point);
    addRow(corners, points[0].point, pairkit::perpendicular(before), halfTrackHeight, 0);
    for (std::size_t i = 1; i < points.size(); ++i) {
        Point at = points[i].point;
        done += pairkit::dist(points[i - 1].point, at);
        double alpha = done / length;
        Point after = i + 1 < points.size() ? pairkit::normalize(points[i + 1].point - at) : before;
        addStretch(triangles, corners.size());
        if (pairkit::dot(before, after) < sharpTurn) {
            addRow(corners, at, pairkit::perpendicular(before), halfTrackHeight, alpha);
            addRow(corners, at, pairkit::perpendicular(after), halfTrackHeight, alpha);
        } else {
            Point both = pairkit::perpendicular(before + after);
            addRow(corners, at, both * (2 / pairkit::len2(both)), halfTrackHeight, alpha);
        }
        before = after;
    }
    mesh->setIndices(std::move(triangles));
}

void TrailRenderer::trailDisappearing(double time) {
    std::size_t old = points.size();
    auto isOver = [&](const Sample& sample) { return time - sample.time >= fadeTime; };
    points.erase(points.begin(), points.begin() + std::count_if(points.begin(), points.end(), isOver));
    if (old > 0 && points.empty()) clearTrail();
}

void TrailRenderer::clearTrail() {
    if (mesh) mesh->removeSelf();
    mesh = nullptr;
}

}  // namespace lib
