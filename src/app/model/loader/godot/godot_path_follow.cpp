#include "app/model/loader/godot/godot_path_follow.h"

#include "lib/polygon/pairkit.h"

namespace app {

using platform::DisplayObject;
using platform::Json;
using platform::Point;
using platform::programEvents;

namespace {

std::shared_ptr<const Curve> bakedCurve(const Json& record) {
    auto curve = std::make_shared<Curve>(record);
    curve->bake();
    return curve;
}

}  // namespace

GodotPathFollow::GodotPathFollow(const Json& record, std::shared_ptr<const Curve> shared)
    : curve(shared ? std::move(shared) : bakedCurve(record)),
      name(record.value("name", "")),
      startAtLaunch(record.value("startAtLaunch", false)),
      timeMax(record.value("time", 0.0)),
      lookahead(std::max(record.value("lookahead", 4.0), 0.01)),
      relativeMove(record.value("relativeMove", false)),
      cyclicMotion(record.value("cyclicMotion", false)),
      restartAtOtherEnd(record.value("restartAtOtherEnd", false)),
      flipHorizontalAtEnd(record.value("flipX", false)),
      flipVerticleAtEnd(record.value("flipY", false)),
      cubicInterp(record.value("cubicInterp", false)),
      rotateAlonePath(record.value("rotate", false)),
      direction(record.value("startAtEndPoint", false) ? -1 : 1) {}

void GodotPathFollow::setTarget(DisplayObject* object) {
    target = object;
    if (object) baseAngle = object->rotation() + 90;
}

Point GodotPathFollow::interpolateBaked(double fraction) const {
    const double length = curve->getBakedLength();
    fraction = direction > 0 ? fraction : 1 - fraction;
    return curve->interpolateBaked(fraction * length, cubicInterp).value_or(Point()) + offset;
}

void GodotPathFollow::translate(double dx, double dy) { offset = offset + Point{dx, dy}; }

void GodotPathFollow::startPathMovement() {
    if (isStarted) return;
    isStarted = true;
    if (target && !targetOffset) targetOffset = target->position() - interpolateBaked(0);
    programEvents().listen<platform::FrameEvent>(
        this, [self = platform::Ref(this)](platform::FrameEvent& event) { self->enterFrame(event); });
}

void GodotPathFollow::stopPathMovement() {
    isStarted = false;
    programEvents().unlisten<platform::FrameEvent>(this);
}

void GodotPathFollow::clearSelf() {
    target = {};
    stopPathMovement();
}

void GodotPathFollow::enterFrame(const platform::FrameEvent& event) {
    const platform::Ref<DisplayObject> object = target.get();
    if (!object || object->isRemoved()) return clearSelf();
    if (lastEventTime < 0 || isPaused) lastEventTime = event.time;
    if (isPaused) return;
    travelTime += (event.time - lastEventTime) / 1000;
    lastEventTime = event.time;
    if (timeMax <= 0) return;

    const double part = travelTime / timeMax;
    const Point at = interpolateBaked(part);
    const double angle = rotateAlonePath ? heading(part, at) : 0;
    object->setPosition(relativeMove ? at + targetOffset.value_or(Point()) : at);
    // At the end of a round the way ahead already lies at the other end.
    if (rotateAlonePath && (!cyclicMotion || part < 1)) object->setRotation(baseAngle + angle);
    if (!cyclicMotion || part <= 1) return;
    travelTime = std::fmod(travelTime, timeMax);
    object->scale(flipHorizontalAtEnd ? -1 : 1, flipVerticleAtEnd ? -1 : 1);
    if (!restartAtOtherEnd) return;
    travelTime = 0;
    direction = -direction;
    signals.emit(SIG_RESTART_AT_OTHER_END);
}

// Towards a point a little further on; at the end of the way, from one a little before.
double GodotPathFollow::heading(double part, Point at) const {
    const double length = curve->getBakedLength();
    if (length <= 0) return 0;
    double way = part * length;
    way = cyclicMotion ? way - std::floor(way / length) * length : std::clamp(way, 0.0, length);
    double ahead = way + lookahead;
    if (cyclicMotion && ahead >= length && isCurveClosed()) ahead = std::fmod(ahead, length);
    const Point next = interpolateBaked(ahead / length);
    return lib::pairkit::angle(next == at ? at - interpolateBaked((way - lookahead) / length) : next - at);
}

}  // namespace app
