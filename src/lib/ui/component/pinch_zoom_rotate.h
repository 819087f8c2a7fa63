#pragma once

#include <optional>

#include "lib/ui/component/finger_dots.h"
#include "lib/ui/handlers.h"

namespace lib {

struct ScaleRange {
    double min = 0;
    double max = 0;
};

// Two fingers (or more) pan and zoom the target, a world under the hand.
class PinchZoomRotate : public FingerDots {
public:
    using Handler = std::function<void(platform::TouchEvent&, PinchZoomRotate&)>;
    struct Params {
        platform::DisplayObject* touch = nullptr;  // what the fingers land on; default: the target
        int numPinchFingers = 1;                   // it takes more fingers than this
        std::function<bool(platform::Point content)> shape;  // where the first finger must land
        std::optional<ScaleRange> scaleRange;
        bool zoom = true;
        bool move = true;
        bool autoMoveScale = true;  // off: the steps are told, the target stays as it is
        Handler onFingers, onBegan, onMoved, onEachMoved, onEnded, onCancelled, onScaled;
        std::function<void()> onScaleEnded;
    };
    PinchZoomRotate(platform::DisplayObject* target, Params params);

    // Scales the object so that what lies under the content point stays there.
    static void onAutoScale(platform::DisplayObject* object, double factor, platform::Point content);

    Handlers<platform::TouchEvent&, PinchZoomRotate&> onFingers;    // a finger has come
    Handlers<platform::TouchEvent&, PinchZoomRotate&> onBegan;      // the first one
    Handlers<platform::TouchEvent&, PinchZoomRotate&> onEachMoved;  // any finger, before the gesture's step
    Handlers<platform::TouchEvent&, PinchZoomRotate&> onMoved;      // dx, dy: the step in the parent's coordinates
    Handlers<platform::TouchEvent&, PinchZoomRotate&> onScaled;     // dScale about scaleCentre
    Handlers<platform::TouchEvent&, PinchZoomRotate&> onEnded;
    Handlers<platform::TouchEvent&, PinchZoomRotate&> onCancelled;
    Handlers<> onScaleEnded;

private:
    void onFinger(platform::TouchEvent& event) override;
    void onDotMoved(platform::TouchEvent& event) override;
    void onGesture(platform::TouchEvent& event) override;
    void onFingerLifts() override;
    void onFingerEnded(platform::TouchEvent& event) override;
    void onGestureCancelled(platform::TouchEvent& event) override;
    void moveBy(platform::Point step, platform::TouchEvent& event);
    void zoomBy(double factor, platform::Point about, platform::TouchEvent& event);

    int numPinchFingers;
    std::optional<ScaleRange> scaleRange;
    bool canPinchZoom, canMove, autoMoveScale;
};

}  // namespace lib
