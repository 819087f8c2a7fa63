#include "lib/ui/component/pinch_zoom_rotate.h"

#include "lib/collections/helper.h"

namespace lib {

using platform::DisplayObject;
using platform::TouchEvent;

namespace {
constexpr double largestZoomStep = 0.08;  // a larger one is a finger that jumped
}

PinchZoomRotate::PinchZoomRotate(DisplayObject* target, Params params)
    : FingerDots(target, params.touch, std::move(params.shape)),
      numPinchFingers(params.numPinchFingers),
      scaleRange(params.scaleRange),
      canPinchZoom(params.zoom),
      canMove(params.move),
      autoMoveScale(params.autoMoveScale) {
    onFingers.add(std::move(params.onFingers));
    onBegan.add(std::move(params.onBegan));
    onEachMoved.add(std::move(params.onEachMoved));
    onMoved.add(std::move(params.onMoved));
    onScaled.add(std::move(params.onScaled));
    onEnded.add(std::move(params.onEnded));
    onCancelled.add(std::move(params.onCancelled));
    onScaleEnded.add(std::move(params.onScaleEnded));
}

void PinchZoomRotate::onFingerBegan(TouchEvent& event) {
    if (getFingersCount() == 1) onBegan(event, *this);
    onFingers(event, *this);
}

void PinchZoomRotate::onFingerMoved(TouchEvent& event) { onEachMoved(event, *this); }

void PinchZoomRotate::onStep(TouchEvent& event, Point centre) {
    track(centre);
    if (getFingersCount() <= numPinchFingers || !target() || !target()->parent()) return;
    if (canMove) moveWith(centre, event);
    if (canPinchZoom) zoomAbout(centre, event);
}

void PinchZoomRotate::moveWith(Point centre, TouchEvent& event) {
    platform::Group* parent = target()->parent();
    Point step = parent->contentToLocal(centre) - parent->contentToLocal(prevCentre);
    event.dx = step.x;
    event.dy = step.y;
    if (autoMoveScale) target()->translate(step.x, step.y);
    onMoved(event, *this);
}

void PinchZoomRotate::zoomAbout(Point centre, TouchEvent& event) {
    double factor = scaleFactor();
    if (std::abs(factor - 1) >= largestZoomStep || !target()) return;
    double present = target()->xScale();
    if (scaleRange && present != 0) factor = clamp(present * factor, scaleRange->min, scaleRange->max) / present;
    if (autoMoveScale) onAutoScale(target(), factor, centre);
    event.dScale = factor;
    event.scaleCentre = centre;
    onScaled(event, *this);
}

void PinchZoomRotate::onFingerLifts() {
    if (getFingersCount() >= 2 && canPinchZoom) onScaleEnded();
}

void PinchZoomRotate::onFingerEnded(TouchEvent& event) { onEnded(event, *this); }
void PinchZoomRotate::onGestureCancelled(TouchEvent& event) { onCancelled(event, *this); }

void PinchZoomRotate::onAutoScale(DisplayObject* object, double factor, Point content) {
    platform::Group* parent = object->parent();
    if (!parent) return;
    Point held = object->contentToLocal(content);
    object->scale(factor, factor);
    Point step = parent->contentToLocal(content) - object->localMatrix().apply(held);
    object->translate(step.x, step.y);
}

}  // namespace lib
