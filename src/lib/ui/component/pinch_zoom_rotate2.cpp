#include "lib/ui/component/pinch_zoom_rotate2.h"

#include "lib/collections/helper.h"

namespace lib {

using platform::DisplayObject;
using platform::TouchEvent;

PinchZoomRotate2::PinchZoomRotate2(DisplayObject* target, Params params)
    : FingerDots(target, nullptr, std::move(params.shape), params.dotsStay),
      scaleRange(params.scaleRange),
      canPinchZoom(params.zoom),
      canPinchRotate(params.rotate),
      canMove(params.move) {
    onFingers.add(std::move(params.onFingers));
    onBegan.add(std::move(params.onBegan));
    onMoved.add(std::move(params.onMoved));
    onEnded.add(std::move(params.onEnded));
    onCancelled.add(std::move(params.onCancelled));
    onScaled.add(std::move(params.onScaled));
    onScaleEnded.add(std::move(params.onScaleEnded));
}

void PinchZoomRotate2::onFingerBegan(TouchEvent&) {
    if (getFingersCount() == 1) onBegan();
    onFingers(getFingersCount());
}

void PinchZoomRotate2::onStep(TouchEvent&, Point centre) {
    track(prevCentre);  // a finger that rests must not seem to turn because the centre moves
    DisplayObject* piece = target();
    if (!piece || !piece->parent()) return;
    if (getFingersCount() >= 2) {
        if (canPinchRotate) piece->rotate(turn());
        if (canPinchZoom) scaleBy(scaleFactor());
    } else if (canMove) {
        Point step = piece->parent()->contentToLocal(centre) - piece->parent()->contentToLocal(prevCentre);
        piece->translate(step.x, step.y);
        onMoved();
    }
}

void PinchZoomRotate2::scaleBy(double factor) {
    auto limited = [&](double scale) {
        return scaleRange && scale != 0 ? clamp(scale * factor, scaleRange->min, scaleRange->max) / scale : factor;
    };
    target()->scale(limited(target()->xScale()), limited(target()->yScale()));
    onScaled();
}

void PinchZoomRotate2::onFingerLifts() {
    if (getFingersCount() >= 2 && canPinchZoom) onScaleEnded();
}

}  // namespace lib
