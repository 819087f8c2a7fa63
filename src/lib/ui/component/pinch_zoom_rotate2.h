#pragma once

#include <optional>

#include "lib/system/platform.h"
#include "lib/ui/component/finger_dots.h"
#include "lib/ui/component/pinch_zoom_rotate.h"

namespace lib {

// A piece in the hand: one finger drags it, two turn and scale it about its own anchor.
class PinchZoomRotate2 : public FingerDots {
public:
    struct Params {
        std::function<bool(platform::Point content)> shape;  // where the first finger must land
        std::optional<ScaleRange> scaleRange;
        bool zoom = true;
        bool rotate = true;
        bool move = true;
        bool dotsStay = pf::isSimulator();  // see FingerDots
        std::function<void(int fingers)> onFingers;
        std::function<void()> onBegan, onMoved, onEnded, onCancelled, onScaled, onScaleEnded;
    };
    PinchZoomRotate2(platform::DisplayObject* target, Params params);

    Handlers<int> onFingers;  // how many are down now
    Handlers<> onBegan, onMoved, onEnded, onCancelled, onScaled, onScaleEnded;

private:
    void onFingerBegan(platform::TouchEvent& event) override;
    void onStep(platform::TouchEvent& event, platform::Point centre) override;
    void onFingerLifts() override;
    void onFingerEnded(platform::TouchEvent& event) override { onEnded(); }
    void onGestureCancelled(platform::TouchEvent& event) override { onCancelled(); }
    void scaleBy(double factor);

    std::optional<ScaleRange> scaleRange;
    bool canPinchZoom, canPinchRotate, canMove;
};

}  // namespace lib
