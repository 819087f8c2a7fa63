#pragma once

#include <functional>
#include <string>

#include "platform/display/shapes.h"
#include "platform/input/touch.h"

namespace app {

// A knob on a track, with a value from 0 (left or top) to 1.
class Slider : public platform::Group {
public:
    using Handler = std::function<void(Slider&)>;
    struct Params {
        std::string top;     // image of the knob
        std::string bottom;  // image of the track
        bool isHorizontal = true;
        double scaleValue = 1;
        platform::Point touchRange{60, 60};  // how much larger than the knob its touch area is
        Handler onPress, onMove, onRelease;
    };
    explicit Slider(Params params);

    void setSliderValue(double value, bool isSilent = false);
    double getSliderValue() const { return value; }
    void cancelTouchEvent();  // a held knob is let go

    Handler onPress, onMove, onRelease;
    bool isFake = false;  // the value came from setSliderValue, not from a finger

private:
    bool touch(platform::TouchEvent& event);
    void begin(const platform::TouchEvent& event);
    void drag(const platform::TouchEvent& event);
    void letGo();
    double along(platform::Point p) const { return isHorizontal ? p.x : p.y; }
    void setKnob(double position);

    bool isHorizontal;
    double value = 0;
    double travel = 0;  // of the knob's centre, from one end to the other
    platform::Ref<platform::Rect> bottom;
    platform::Ref<platform::Group> top;
    platform::TouchId heldTouch = platform::noTouch;
    bool isFocused = false;
    bool firstStep = true;
    double lastFinger = 0;
};

}  // namespace app
