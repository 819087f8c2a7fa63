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
    using Signal = Handlers<platform::TouchEvent&, PinchZoomRotate&>;
    using Handler = Signal::Function;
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

    Signal onFingers;    // a finger has come
    Signal onBegan;      // the first one
    Signal onEachMoved;  // any finger, before the gesture's step
    Signal onMoved;      // dx, dy: the step in the coordinates of the target's parent
    Signal onScaled;     // by dScale about scaleCentre
    Signal onEnded;
    Signal onCancelled;
    Handlers<> onScaleEnded;

private:
    void onFingerBegan(platform::TouchEvent& event) override;
    void onFingerMoved(platform::TouchEvent& event) override;
    void onStep(platform::TouchEvent& event, platform::Point centre) override;
    void onFingerLifts() override;
    void onFingerEnded(platform::TouchEvent& event) override;
    void onGestureCancelled(platform::TouchEvent& event) override;
    void moveWith(platform::Point centre, platform::TouchEvent& event);
    void zoomAbout(platform::Point centre, platform::TouchEvent& event);

    int numPinchFingers;
    std::optional<ScaleRange> scaleRange;
    bool canPinchZoom, canMove, autoMoveScale;
};

}  // namespace lib
