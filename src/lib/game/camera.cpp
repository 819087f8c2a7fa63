#include "lib/game/camera.h"

#include "platform/program/events.h"
#include "platform/program/loop.h"

namespace lib {
using platform::Group;
using platform::Point;

namespace {

constexpr double closeEnough = 2;  // content units on both axes: the last gap is closed at once

void callIfSet(const std::function<void()>& hook) {
    if (hook) hook();
}

}  // namespace

Camera::Camera(Group* view) : view(view) {
    position = {platform::screen().contentWidth / 2, platform::screen().contentHeight / 2};
}

Camera::~Camera() { stopUpdate(); }

void Camera::addLayer(const std::string& name, Group* group, LayerOptions options) {
    layers[name] = {group, options, group->parent()};
}

Group* Camera::getLayer(const std::string& name) const {
    auto found = layers.find(name);
    return found == layers.end() ? nullptr : found->second.group.get();
}

void Camera::setFocus(platform::DisplayObject* object, double ratio, const std::function<void()>& callback) {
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
    update();
    callIfSet(lateUpdate);
}

void Camera::update() {
    if (!focus || focus->isRemoved() || !canTrack || (checkCanTrack && checkCanTrack())) return;
    double ratio = faceToSpeedRatio;
    Point offset = calculateOffset ? calculateOffset() : standardOffset();
    if (std::abs(offset.x) < closeEnough && std::abs(offset.y) < closeEnough) {
        callIfSet(onFaceToComplete);
        ratio = 1;
    }
    viewTracking(offset.x * ratio, offset.y * ratio);
}

Point Camera::standardOffset() const { return focus ? position - focus->localToContent({0, 0}) : Point{}; }

void Camera::viewTracking(double dx, double dy, double scale) {
    for (const auto& [name, layer] : layers) {
        bool isDynamic = layer.options.moveRatioX != 0 || layer.options.moveRatioY != 0;
        if (!layer.group || !isDynamic) continue;
        layerScale(layer, scale);
        layerMove(layer, dx, dy);
    }
}

void Camera::layerScale(const Layer& layer, double ratio) {
    double factor = 1 + (ratio - 1) * layer.options.scaleRatio;
    if (!layer.options.lockScale && factor != 1) layer.group->scale(factor, factor);
}

void Camera::layerMove(const Layer& layer, double dx, double dy) {
    if (!layer.coordinate) return;
    const LayerOptions& options = layer.options;
    Point way{options.lockX ? 0 : dx * options.moveRatioX, options.lockY ? 0 : dy * options.moveRatioY};
    Point move = layer.coordinate->contentToLocal(way) - layer.coordinate->contentToLocal({0, 0});
    layer.group->translate(move.x, move.y);
}

}  // namespace lib
