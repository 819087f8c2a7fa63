/*
 * Moves and scales layers so that a focus object drifts towards a chosen position in content
 * units. Each frame runs preUpdate, a step of the zoom, a step of tracking and lateUpdate. Frames
 * arrive only between startUpdate and stopUpdate. Tracking also needs canTrack and a living focus,
 * while a zoom goes on without them.
 */
#include "lib/game/camera.h"

#include "lib/graphics/display_ext.h"
#include "platform/program/events.h"
#include "platform/program/loop.h"

namespace lib {
using platform::Group;
using platform::Point;

namespace {

constexpr double closeEnough = 2;  // content units on both axes: the last gap is closed at once
constexpr double closeEnoughScale = 0.009;

bool isDynamic(const Camera::LayerOptions& options) { return options.moveRatioX != 0 || options.moveRatioY != 0; }

void callIfSet(const std::function<void()>& hook) {
    if (hook) hook();
}

}  // namespace

Camera::Camera(Group* view) : view(view) {
    position = {platform::screen().contentWidth / 2, platform::screen().contentHeight / 2};
}

Camera::~Camera() { stopUpdate(); }

void Camera::addLayer(const std::string& name, Group* group, LayerOptions options) {
    // A name used again replaces the earlier layer. The default coordinate is the parent at this
    // moment; a later change of parent isn't followed.
    layers[name] = {group, options, options.coordinate ? options.coordinate : group->parent()};
}

Group* Camera::getLayer(const std::string& name) const {
    auto found = layers.find(name);
    return found == layers.end() ? nullptr : found->second.group.get();
}

void Camera::setFocus(platform::DisplayObject* object, double ratio, const std::function<void()>& callback) {
    // On this path the callback is not called; onFaceToStart and onFaceToComplete report the glide
    // instead.
    if (focus && focus.get() != object) return faceTo(object, ratio);
    setFocusNow(object);
    callIfSet(callback);
}

void Camera::faceTo(platform::DisplayObject* object, double ratio) {
    callIfSet(onFaceToStart);
    focus = object;
    faceToSpeedRatio = ratio;
}

void Camera::startUpdate() {
    // Keeps a second call from listening twice.
    if (tracking) return;
    tracking = true;
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { enterFrame(); });
}

void Camera::stopUpdate() {
    if (!tracking) return;
    tracking = false;
    platform::programEvents().unlisten<platform::FrameEvent>(this);
}

void Camera::enterFrame() {
    callIfSet(preUpdate);
    // Zooming may shift the focus on the screen, so it comes first and update measures the new
    // offset in the same frame.
    if (zoom) scaleCall();
    update();
    callIfSet(lateUpdate);
}

void Camera::update() {
    if (!focus || focus->isRemoved() || !canTrack || (checkCanTrack && checkCanTrack())) return;
    double ratio = faceToSpeedRatio;
    Point offset = calculateOffset ? calculateOffset() : standardOffset();
    // A ratio of 0.08 turns a gap of 100 into 92, then 84.64, and would never quite close it;
    // hence the jump at the end. The stored ratio stays, so a focus that moves away is followed
    // smoothly again. onFaceToComplete runs in every tracked frame that finds the gap this small.
    if (std::abs(offset.x) < closeEnough && std::abs(offset.y) < closeEnough) {
        callIfSet(onFaceToComplete);
        ratio = 1;
    }
    viewTracking(offset.x * ratio, offset.y * ratio);
}

Point Camera::standardOffset() const { return focus ? position - focus->localToContent({0, 0}) : Point{}; }

void Camera::viewTracking(double dx, double dy, double scale) {
    for (const auto& [name, layer] : layers) {
        if (!layer.group || !isDynamic(layer.options)) continue;
        layerScale(layer, scale);
        layerMove(layer, dx, dy);
    }
}

void Camera::layerScale(const Layer& layer, double ratio) {
    // The layer takes only its share of the change: a ratio of 1.5 with a scaleRatio of 0.5 gives
    // 1.25.
    double factor = 1 + (ratio - 1) * layer.options.scaleRatio;
    if (!layer.options.lockScale && factor != 1) layer.group->scale(factor, factor);
}

void Camera::layerMove(const Layer& layer, double dx, double dy) {
    if (!layer.coordinate) return;
    const LayerOptions& options = layer.options;
    Point way{options.lockX ? 0 : dx * options.moveRatioX, options.lockY ? 0 : dy * options.moveRatioY};
    // Subtracting the converted origin leaves a pure direction and length, without the group's own
    // position. In a group scaled by 2, a way of 10 becomes 5.
    Point move = layer.coordinate->contentToLocal(way) - layer.coordinate->contentToLocal({0, 0});
    layer.group->translate(move.x, move.y);
}

// ---- Zoom ----

bool Camera::scale(const std::string& mainLayerName, double scale, std::optional<Point> anchor, double speedRatio,
                   std::function<void()> onComplete) {
    if (!getLayer(mainLayerName)) return false;
    // A zoom under way is replaced without a call to its onComplete.
    zoom = Zoom{mainLayerName, scale, anchor, speedRatio, std::move(onComplete)};
    return true;
}

void Camera::scaleCall() {
    const Group* main = getLayer(zoom->mainLayerName);
    const double current = main ? main->xScale() : 0;
    // The main layer is gone or has no size to divide by; the zoom ends without onComplete.
    if (current == 0) return zoom.reset();
    const double missing = zoom->scale - current;
    const bool isLast = std::abs(missing) < closeEnoughScale;
    // From 1 towards 2 at 0.08 the scale goes to 1.08, then 1.1536. The layers get the quotient of
    // new and old, since scaling multiplies.
    const double next = isLast ? zoom->scale : current + missing * zoom->speedRatio;
    for (const auto& [name, layer] : layers) {
        if (!layer.group || !isDynamic(layer.options)) continue;
        // Must be read before scaling: it is the layer's own point under the anchor. Afterwards
        // the layer is shifted until that point is back there.
        const Point kept = zoom->anchor ? layer.group->contentToLocal(*zoom->anchor) : Point{};
        layerScale(layer, next / current);
        if (!zoom->anchor || !layer.group->parent()) continue;
        const Group* parent = layer.group->parent();
        const Point way = parent->contentToLocal(*zoom->anchor) - layer.group->localMatrix().apply(kept);
        layer.group->translate(way.x, way.y);
    }
    // Without this, a main layer that can't change, also one with a scaleRatio of 0, would keep
    // the zoom going forever.
    const bool isStuck = main->xScale() == current;  // its scale is locked
    if (!isLast && !isStuck) return;
    // Taken out and the zoom cleared before the call, so that onComplete can start a new zoom.
    const std::function<void()> onComplete = std::move(zoom->onComplete);
    zoom.reset();
    callIfSet(onComplete);
}

// ---- Places ----

Group* Camera::space(const std::string& layerName) const { return layerName.empty() ? view.get() : getLayer(layerName); }

Point Camera::screen2World(double x, double y, const std::string& layerName) const {
    const Group* group = space(layerName);
    // With an unknown layer the coordinates come back unchanged.
    return group ? group->contentToLocal({x, y}) : Point{x, y};
}

Point Camera::world2Screen(double x, double y, const std::string& layerName) const {
    const Group* group = space(layerName);
    return group ? group->localToContent({x, y}) : Point{x, y};
}

void Camera::moveAside(double x, int direction) {
    constexpr double margin = 60;
    if (!boundary || !view) return;
    // With a width of 1000 and x at 100 the view moves by 840, and a layer with a moveRatioX of
    // 0.5 moves 420 the other way.
    const double way = direction * (boundary->width() - x - margin);
    view->translate(way, 0);
    for (const auto& [name, layer] : layers)
        if (layer.group && isDynamic(layer.options)) layer.group->translate(-way * layer.options.moveRatioX, 0);
}

void Camera::removeSelf() {
    // Frames stop first, then the handlers run while view and layers still exist. The view is
    // detached before it is cleaned, so getView() no longer returns it.
    stopUpdate();
    onRemoveSelf();
    onRemoveSelf.clear();
    layers.clear();
    zoom.reset();
    focus = nullptr;
    cleanGroup(std::exchange(view, nullptr));
}

}  // namespace lib
