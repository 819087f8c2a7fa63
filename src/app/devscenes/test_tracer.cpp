/*
 * Shows coloured balls that draw fading trails when dragged, and keeps earlier tries at ribbons
 * and direction displays beside them. init builds the balls, each with its own TrailRenderer in
 * `trails`. The ribbon tries take their points from `path`, which a single ball feeds once per
 * frame, and draw into drawGroup. The direction displays use the same group and remember the last
 * point and step in `previous` and `previousStep`; clearTrail empties the group and forgets both.
 */
#include "app/devscenes/test_tracer.h"

#include <cstdio>

#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/debug_display.h"
#include "lib/graphics/display_ext.h"
#include "lib/io/file_util.h"
#include "lib/polygon/pairkit.h"
#include "lib/screen.h"
#include "lib/ui/component/draggable.h"

namespace app {

namespace screen = lib::screen;
namespace pairkit = lib::pairkit;
using platform::Point;

namespace {

constexpr platform::Color paleGreen{0, 1, 0, 0.2f};

std::string shortText(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.4g", value);
    return text;
}

// Marbles without a known tail colour are left out, so there can be fewer colours than marbles.
// The basename of the sheet is the key that genTailColors writes its table under.
std::vector<std::string> trailColors() {
    std::vector<std::string> colors;
    for (const Catalogue::MarbleSheet& sheet : catalogue().marblesList)
        for (const CatalogueRow& row : sheet.items) {
            const std::string sheetName = lib::file_util::pathinfo(sheet.file).basename;
            std::string color = catalogue().tailColor(sheetName, row.params.sheetInfo()->fName);
            if (!color.empty()) colors.push_back(std::move(color));
        }
    return colors;
}

}  // namespace

void TestTracer::init() {
    addBackground();
    drawGroup = lib::newSubGroup(layer);
    createDraggableBalls();
    addBackButton([this] { clearSelf(); });
    addCornerButton("clear trail", true, [this] { clearTrail(); });
}

void TestTracer::createDraggableBalls() {
    constexpr double radius = 32, pitch = 72, fadeTime = 500;
    constexpr int inRow = 8;
    const Point origin{screen::CX - 256, screen::CY - 256};
    // The trail group is made first and so lies beneath the balls.
    auto trailGroup = lib::newSubGroup(layer), balls = lib::newSubGroup(layer);
    for (const std::string& color : trailColors()) {
        // Each ball adds one trail, so the number of trails so far gives its place: number 9
        // stands in the second column of the second row, at (144, 72) from the origin.
        const int number = static_cast<int>(trails.size());
        auto each = balls->add<platform::Circle>(radius);
        each->name = "ball";
        each->setFillColor(platform::Color::fromHex(color));
        each->setPosition(origin + Point{pitch * (number % inRow + 1), pitch * (number / inRow)});
        trails.push_back(std::make_unique<lib::TrailRenderer>(
            each, lib::TrailRenderer::Options{.parent = trailGroup, .color = color, .fadeTime = fadeTime}));
        trails.back()->start();
    }
    lib::Draggable::Params params;
    // The group itself stays where it is and every ball is moved by the same step, so the balls'
    // own positions change, which a move of the group would leave as they are.
    params.autoMove = false;
    params.onMoved = [balls = balls.get()](platform::TouchEvent& event) {
        for (int i = 0; i < balls->numChildren(); ++i) balls->child(i)->translate(event.dx, event.dy);
    };
    lib::Component::add<lib::Draggable>(balls, params);
}

void TestTracer::clearSelf() {
    // The renderers go first, while the balls and the group they were given are still in the
    // layer.
    trails.clear();
    TestBase::clearSelf();
}

void TestTracer::clearTrail() {
    lib::removeAllChildren(drawGroup);
    // The line and the text were children of drawGroup and are gone with it. Keeping the
    // references would make vectorDisplay2 remove them a second time.
    previous = previousStep = std::nullopt;
    prevLine = nullptr;
    prevText = nullptr;
}

// ---- The first try at a ribbon ----

void TestTracer::createDraggableBall() {
    ball = layer->add<platform::Circle>(32);
    ball->name = "yellow ball";
    ball->setPosition(screen::CX, screen::CY);
    ball->setFillColor({1, 1, 0, 1});
    lib::Component::add<lib::Draggable>(ball);
    platform::programEvents().listen<platform::FrameEvent>(
        ball.get(), [this](const platform::FrameEvent& event) { enterFrame(event.time); });
}

void TestTracer::enterFrame(double time) {
    // The ball's new place is added first so that this frame's ribbon reaches it.
    // trailDisappearing runs after the drawing, so what it changes shows from the next frame on.
    path.addPoint(ball->position());
    path.calculateEvenlySpacePoints2(time);
    pointsToMesh4();
    path.trailDisappearing(time);
}

void TestTracer::drawRibbon(const std::vector<Point>& points, const RibbonStyle& style) {
    if (auto ribbon = newRibbon(points, style)) drawGroup->insert(ribbon);
}

void TestTracer::pointsToMesh(const std::vector<Point>& points) {
    drawRibbon(points, {.endsBeforeLast = true, .ramp = 2048});
}

void TestTracer::pointsToMesh2(const std::vector<Point>& points) {
    drawRibbon(points, {.isMitred = false, .isFading = false});
    for (Point at : points) drawDebugDot(at.x, at.y);
}

void TestTracer::pointsToMesh3(const std::vector<Point>& points) { drawRibbon(points, {.ramp = path.ramp}); }

void TestTracer::pointsToMesh4() { pointsToMesh5(path.points()); }

void TestTracer::pointsToMesh5(const std::vector<Point>& points) {
    if (points.size() < 2) return;
    // enterFrame comes here on every frame, so without this the ribbons would pile up in
    // drawGroup.
    clearTrail();
    drawRibbon(points, {.breaksAtTurns = true, .ramp = path.ramp});
}

void TestTracer::drawTrack() {
    const std::vector<Point> points(path.pointsQueue.begin(), path.pointsQueue.end());
    if (points.size() > 2) drawRibbon(points, {.width = 128, .isFading = false});
    else clearTrail();
}

void TestTracer::debugDrawPoints() {
    int number = 0;
    for (Point at : path.pointsQueue) {
        auto text = drawGroup->add<platform::Text>("a" + std::to_string(++number), platform::TextOptions{.size = 16});
        text->setPosition(at);
        text->setFillColor({0, 1, 0, 0.5f});
    }
}

void TestTracer::testMeshColor() {
    std::vector<platform::Mesh::Vertex> corners;
    // Five corners make a strip of three triangles that share edges. The first is opaque at all
    // its corners; the second fades towards its last corner, and the third fades away from its
    // first.
    for (const auto& [x, y, alpha] : {std::tuple{0, 0, 1}, {0, 100, 1}, {50, 0, 1}, {100, 100, 0}, {100, 0, 0}})
        corners.push_back({float(x), float(y), 0.5f, 0.5f, 1, 1, 1, float(alpha)});
    auto probe = layer->add<platform::Mesh>(corners, std::vector<std::uint16_t>{0, 1, 2, 1, 2, 3, 2, 3, 4});
    probe->setPosition(500, 100);
    probe->fill().setEffect("corner_colors");
}

// ---- Directions ----

bool TestTracer::touch(platform::TouchEvent& event) {
    const bool isHeld = event.phase == platform::TouchPhase::began || event.phase == platform::TouchPhase::moved;
    // Focus is also taken on a move when isFocused is not set, as when a finger slides in from
    // elsewhere. As the flag is set only by moves, the first move after a start takes the focus
    // once more.
    if (event.phase == platform::TouchPhase::began || (isHeld && !isFocused))
        platform::touches().setFocus(event.target, event.id);
    if (event.phase == platform::TouchPhase::began) {
        path.addPoint({event.x, event.y});
        drawDebugDot(event.x, event.y);
    } else if (isHeld) {
        vectorDisplay2(event.x, event.y);
    } else {
        platform::touches().setFocus(nullptr, event.id);
    }
    isFocused = event.phase == platform::TouchPhase::moved;
    return true;
}

platform::Ref<platform::Line> TestTracer::drawStep(Point to) {
    // `previous` must hold a point. The line's points are relative to it, as the line itself is
    // placed there.
    auto line = drawGroup->add<platform::Line>(std::vector<Point>{{}, to - *previous}, 5);
    line->setPosition(*previous);
    line->strokeColor = paleGreen;
    return line;
}

std::optional<double> TestTracer::turnTo(Point step) const {
    if (!previousStep) return {};
    // The cosine of the turn: 1 is straight on, 0 a right angle, -1 straight back. A step of (10,
    // 0) followed by (3, 4) gives 0.6.
    return pairkit::dot(pairkit::normalize(*previousStep), pairkit::normalize(step));
}

void TestTracer::vectorDisplay(double x, double y) {
    const Point at{x, y};
    if (previous) {
        drawStep(at);
        // The turn is measured before previousStep is overwritten, otherwise the step would be
        // compared with itself.
        if (const auto turn = turnTo(at - *previous)) lib::valueDisplay(shortText(*turn), *previous);
        previousStep = at - *previous;
    }
    previous = at;
}

void TestTracer::vectorDisplay2(double x, double y) {
    // Unlike vectorDisplay, this one does not move `previous` on: it replaces the last line and
    // text, so one step is shown as it follows the finger. Without a point from vectorDisplay it
    // shows nothing.
    if (!previous) return;
    if (prevLine) prevLine->removeSelf();
    prevLine = drawStep({x, y});
    const auto turn = turnTo(Point{x, y} - *previous);
    if (!turn) return;
    if (prevText) prevText->removeSelf();
    prevText = drawGroup->add<platform::Text>(shortText(*turn), platform::TextOptions{.size = 32});
    prevText->setPosition(*previous);
    prevText->setFillColor({1, 0, 0, 0.5f});
}

}  // namespace app
