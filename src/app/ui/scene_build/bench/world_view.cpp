#include "app/ui/scene_build/bench/world_view.h"

#include "app/ui/scene_build/bench/scale.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "lib/ui/component/pinch_zoom_rotate.h"

namespace app {

using lib::Component;
using lib::PinchZoomRotate;
using lib::Pose;
using platform::Bounds;
using platform::Color;
using platform::Group;
using platform::Point;
using platform::Rect;
using platform::TouchEvent;
namespace screen = lib::screen;

namespace {

constexpr double gridW = 64;
constexpr double fingerTolerance = 64;  // a finger that moved less may only be resting
constexpr double wheelStep = 0.01;      // of the zoom, a scroll unit
constexpr double undoTime = 150;

double between(double from, double to, double t) { return from + (to - from) * t; }

}  // namespace

WorldView::WorldView(Group* parent, double bottomBarHeight) : bottomBarHeight(bottomBarHeight) {
    createScaleObject(parent);
    gridView = parent->add<Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
    gridView->name = "bench";
    gridView->setHitTestable(true);
    platform::Effect* grid = gridView->fill().setEffect("grid3");
    if (grid) grid->set("strokeWidth", {gridW, 0.5 / screen::getPixelsPerUnit(), 0, 0});

    createWorld(parent);
    addPinchZoom();
}

WorldView::WorldView(Group* parent) { createWorld(parent); }

void WorldView::createWorld(Group* parent) {
    workGroup = parent->add<Group>();
    gridCoordinate = workGroup->add<Rect>(gridW, gridW);
    gridCoordinate->setVisible(false);
    Point range = config::worldRange();
    workGroupRange = workGroup->add<Rect>(screen::CX, screen::CY, range.x, range.y);
    workGroupRange->setVisible(false);
    bkgGroup = workGroup->add<Group>();
    playerGroup = workGroup->add<Group>();
    updateGrid();
}

void WorldView::createScaleObject(Group* parent) {
    scaleObj = parent->add<Scale>(220, 20, 3);
    scaleObj->setAlpha(0.25);
    const double above = bottomBarHeight > 0 ? bottomBarHeight + 82 : 160;
    scaleObj->setPosition(screen::R - 160 - 110, screen::B - above);  // beside the panel of materials
}

void WorldView::addPinchZoom() {
    Component::add<PinchZoomRotate>(
        workGroup,
        {.touch = gridView,
         .scaleRange = lib::ScaleRange{config::worldScaleRange.least, config::worldScaleRange.most},
         .autoMoveScale = false,
         .onFingers =
             [this](TouchEvent& event, PinchZoomRotate&) {
                 fingers[event.id] = {{event.x, event.y}, false};
                 if (onTouch) onTouch();
             },
         .onMoved =
             [this](TouchEvent& event, PinchZoomRotate&) {
                 if (hasStarted(event)) panByHand(event.dx, event.dy);
             },
         .onEachMoved =
             [this](TouchEvent& event, PinchZoomRotate&) {
                 auto finger = fingers.find(event.id);
                 if (finger == fingers.end() || finger->second.isStarted) return;
                 finger->second.isStarted = lib::lengthOf(finger->second.began, {event.x, event.y}) > fingerTolerance;
             },
         .onEnded = [this](TouchEvent& event, PinchZoomRotate&) { fingers.erase(event.id); },
         .onCancelled = [this](TouchEvent&, PinchZoomRotate&) { fingers.clear(); },
         .onScaled =
             [this](TouchEvent& event, PinchZoomRotate&) {
                 if (hasStarted(event)) zoomByHand(event.dScale, event.scaleCentre);
             }});
    enablePinchZoom();
}

WorldView::~WorldView() {
    switchToNormalMode();
    platform::programEvents().unlistenAll(this);
    Component::remove<PinchZoomRotate>(workGroup);
}

bool WorldView::hasStarted(const TouchEvent& event) const {
    auto finger = fingers.find(event.id);
    return finger != fingers.end() && finger->second.isStarted;
}

void WorldView::enablePinchZoom() {
    Component::enable<PinchZoomRotate>(workGroup);
    platform::programEvents().listen<platform::MouseEvent>(this, [this](platform::MouseEvent& event) { mouse(event); });
}

void WorldView::disablePinchZoom() {
    Component::disable<PinchZoomRotate>(workGroup);
    fingers.clear();
    mousePrevPoint.reset();
    platform::programEvents().unlistenAll(this);
}

// ---- The paper ----

void WorldView::setGridColors(const std::string& grid, const std::string& axis) {
    if (!grid.empty()) gridView->setFillColor(Color::fromHex(grid));
    platform::Effect* effect = gridView->fill().effect();
    if (!effect || axis.empty()) return;
    Color color = Color::fromHex(axis);
    effect->set("axisColor", {color.r, color.g, color.b, color.a});
}

// Lines are drawn by one effect; they stay on the world's grid because it knows where the world is.
void WorldView::updateGrid() {
    double zoom = workGroup->xScale();
    workGroup->setViewZoom(zoom);
    platform::Effect* effect = gridView ? gridView->fill().effect() : nullptr;
    if (!effect) return;
    Point origin = workGroup->position() + getWorkGroupPinchOffset();
    effect->set("whOffset", {screen::RW, screen::RH, screen::L - origin.x, screen::T - origin.y});
    effect->set("zoom", {1 / zoom, zoom});
}

// ---- Moves ----

void WorldView::translateWorkGroup(double dx, double dy) {
    workGroup->setPosition(workGroup->x() + dx, workGroup->y() + dy);
    updateGrid();
}

void WorldView::resetWorkGroup(const Pose& view) {
    workGroup->setPosition(view.x, view.y);
    workGroup->setScale(view.xScale, view.xScale);
    updateGrid();
    if (scaleObj) scaleObj->updateScale(view.xScale);
}

void WorldView::zoomAbout(double factor, Point content) {
    Pose view = this->view();
    content = content - getWorkGroupPinchOffset();
    resetWorkGroup({content.x + (view.x - content.x) * factor, content.y + (view.y - content.y) * factor, 0,
                    view.xScale * factor, view.xScale * factor});
}

void WorldView::panByHand(double dx, double dy) {
    if (isCovered && isCovered()) return;  // a part would be left behind by the finger that holds it
    translateWorkGroup(dx, dy);
    restrictToRange();
    if (onPanned) onPanned();
}

void WorldView::zoomByHand(double factor, Point content) {
    if (isCovered && isCovered()) return;  // a part on its way out of a strip has the size of the present zoom
    zoomAbout(factor, content);
    restrictScaleToRange();
    if (onPanned) onPanned();
    if (onZoomed) onZoomed();
}

void WorldView::mouse(const platform::MouseEvent& event) {
    if (isCovered && isCovered()) return mousePrevPoint.reset();
    const bool isTurned = event.scrollX != 0 || event.scrollY != 0;
    if (isTurned && onWheel && onWheel(event)) return;
    if (event.scrollY != 0) {
        const auto& [least, most] = config::worldScaleRange;
        double present = workGroup->xScale(), wanted = present * (1 - wheelStep * event.scrollY);
        zoomByHand(lib::clamp(wanted, least, most) / present, {event.x, event.y});
    }
    if (!event.isSecondaryButtonDown) return mousePrevPoint.reset();
    Point now{event.x, event.y};
    if (mousePrevPoint) panByHand(now.x - mousePrevPoint->x, now.y - mousePrevPoint->y);
    mousePrevPoint = now;
}

Bounds WorldView::rangeBounds() const {
    Bounds range = workGroupRange->contentBounds();
    Point offset = getWorkGroupPinchOffset();
    return {range.xMin + offset.x, range.yMin + offset.y, range.xMax + offset.x, range.yMax + offset.y, range.isEmpty};
}

void WorldView::restrictToRange() {
    const Bounds range = rangeBounds();
    double bottom = screen::B - bottomBarHeight, dx = 0, dy = 0;
    if (range.xMin > screen::L)
        dx = screen::L - range.xMin;
    else if (range.xMax < screen::R)
        dx = screen::R - range.xMax;
    if (range.yMin > screen::T)
        dy = screen::T - range.yMin;
    else if (range.yMax < bottom)
        dy = bottom - range.yMax;
    translateWorkGroup(dx, dy);  // by nothing, too: a camera has moved the world, and its paper goes along
}

Point WorldView::clampTranslate(Point way, const Bounds& seen, bool toEdge) const {
    const Bounds range = rangeBounds();
    auto clamp = [toEdge](double step, double from, double to, double low, double high) {
        if (to + step < low) return toEdge ? low - to : 0;
        if (from + step > high) return toEdge ? high - from : 0;
        return step;
    };
    return {clamp(way.x, range.xMin, range.xMax, seen.xMin, seen.xMax),
            clamp(way.y, range.yMin, range.yMax, seen.yMin, seen.yMax)};
}

void WorldView::keepInSight(const Bounds& piece, const Bounds& window) {
    constexpr double middle = 0.25;  // of the window
    auto missing = [](double from, double to, double low, double high) {
        const double centre = (low + high) / 2, reach = middle * (high - low) / 2;
        return to < centre - reach ? centre - reach - to : from > centre + reach ? centre + reach - from : 0;
    };
    translateWorkGroup(missing(piece.xMin, piece.xMax, window.xMin, window.xMax),
                       missing(piece.yMin, piece.yMax, window.yMin, window.yMax));
}

void WorldView::restrictScaleToRange() {
    const Bounds range = rangeBounds();
    if (range.width() > screen::RW && range.height() > screen::RH) return restrictToRange();
    // The world would not cover the screen: it is shown as large as the screen is wide, in its middle.
    double scale = screen::RW / workGroupRange->width();
    Point middle = workGroupRange->position(), offset = getWorkGroupPinchOffset();
    resetWorkGroup(
        {screen::CX - offset.x - middle.x * scale, screen::CY - offset.y - middle.y * scale, 0, scale, scale});
}

void WorldView::transitionWorkGroupBeforeUndoRedo(const Pose& target) {
    if (view() != target) moveTo(target, {.time = undoTime});
}

void WorldView::stopMoving() { transMgr.cancel(this); }

void WorldView::moveTo(const Pose& target, platform::TransitionOptions options) {
    stopMoving();
    auto way = std::make_shared<double>(0);
    Pose start = view();
    platform::Track track{[way] { return *way; },
                          [this, way, start, target](double t) {
                              *way = t;
                              double scale = between(start.xScale, target.xScale, t);
                              resetWorkGroup(
                                  {between(start.x, target.x, t), between(start.y, target.y, t), 0, scale, scale});
                              if (onZoomed) onZoomed();
                          },
                          1};
    transMgr.add(this, {std::move(track)}, std::move(options));
}

// ---- Preview mode ----

void WorldView::switchToPreviewMode() {
    if (snapshot) return;
    Group* parent = workGroup->parent();
    snapshot = platform::make<platform::Snapshot>(screen::RW, screen::RH);
    snapshot->setPosition(screen::CX, screen::CY);
    parent->insert(parent->indexOf(workGroup), snapshot);
    snapshot->group()->insert(workGroup);
    workGroup->translate(-screen::CX, -screen::CY);
    setPreivewTintShader(true);
    platform::programEvents().listen<platform::FrameEvent>(&snapshot, [this] { snapshot->invalidate(); });
}

void WorldView::switchToNormalMode() {
    if (!snapshot) return;
    platform::programEvents().unlisten<platform::FrameEvent>(&snapshot);
    Group* parent = snapshot->parent();
    if (parent) parent->insert(parent->indexOf(snapshot), workGroup);
    workGroup->translate(snapshot->x(), snapshot->y());
    snapshot->removeSelf();
    snapshot = nullptr;
}

void WorldView::setPreivewTintShader(bool on) {
    if (!snapshot) return;
    if (on) snapshot->fill().setEffect("tint");
    else snapshot->fill().clearEffect();
    snapshot->setFillColor(on ? Color::fromHex("#ffffff33") : Color{1, 1, 1, 1});
}

Point WorldView::getWorkGroupPinchOffset() const { return snapshot ? snapshot->position() : Point{}; }

Pose WorldView::getAdjustWorkGroupTransformInPlayMode(const Bounds& seen, Point size, double mostScale,
                                                      std::optional<Point> place) const {
    Pose view = this->view();
    if (seen.isEmpty || seen.width() <= 0 || seen.height() <= 0) return view;
    double factor = std::min(size.x / seen.width(), size.y / seen.height());
    factor = std::min(factor, mostScale / view.xScale);
    Point centre = seen.centre(), middle = place.value_or(Point{screen::CX, screen::CY}) - getWorkGroupPinchOffset();
    double scale = view.xScale * factor;
    return {middle.x - (centre.x - view.x) * factor, middle.y - (centre.y - view.y) * factor, 0, scale, scale};
}

}  // namespace app
