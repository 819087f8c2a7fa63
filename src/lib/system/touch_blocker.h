#pragma once

#include "platform/display/display.h"
#include "platform/input/touch.h"

namespace lib {

// A touch listener for whatever must let no touch through. A control that is held beneath it is let go.
bool touchBlocker(platform::TouchEvent& event);

void addTouchBlocker(platform::DisplayObject* object);

// While a cover is up, no touch reaches the screen, nor does a finger that was down before. Covers may overlap: the
// screen is free when the last one is gone.
class ScreenCover {
public:
    ScreenCover();
    ~ScreenCover();
    ScreenCover(const ScreenCover&) = delete;
    ScreenCover& operator=(const ScreenCover&) = delete;
};

}  // namespace lib
