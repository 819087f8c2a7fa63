#pragma once

#include <string>
#include <vector>

#include "lib/media/base_sound_list.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "platform/display/shapes.h"
#include "platform/input/touch.h"

namespace lib {

enum class GestureTag { left, right, up, down, leftUp, leftDown, rightUp, rightDown, cwRolling, ccwRolling, stay };
const char* nameOf(GestureTag tag);

// What a stroke is. One that turns about its start by more than 40 degrees is a rolling one. Nothing for less than two
// points.
std::optional<GestureTag> checkGesture(const std::vector<platform::Point>& stroke);

struct GestureOptions {
    bool timerFlag = false;         // tells every 500 ms what the finger did, in place of at the end of its stroke
    bool openGestureTail = false;   // dots that fade behind the finger
    BaseSoundList* sounds = nullptr;  // has the sound that plays while the finger moves
    std::string openGestureAudio;
};

// Names the strokes that one finger draws anywhere on the screen where nobody takes it, as long as this lives.
class Gesture {
public:
    explicit Gesture(const GestureOptions& options = {});
    ~Gesture();
    Gesture(const Gesture&) = delete;
    Gesture& operator=(const Gesture&) = delete;

    const std::vector<GestureTag>& gestureResult() const { return resultList; }  // oldest first
    void clearResultList() { resultList.clear(); }
    void pause() { isPaused = true; }
    void resume() { isPaused = false; }
    void setText(double x, double y);  // shows what was found, for whoever tries it out

private:
    void touch(const platform::TouchEvent& event);
    void classify();
    void startTail(platform::Point at);
    void drawBezierTail(platform::Point to);

    const GestureOptions options;
    TimerManager timers;
    TransitionManager transitions;
    std::vector<platform::Point> points;
    std::vector<GestureTag> resultList;
    platform::TouchId finger = platform::noTouch;
    bool isPaused = false;
    platform::Ref<platform::Group> group;  // the tail's dots
    int jetIdx = 0;                        // the next one to use
    platform::Point prevPos, currPos;      // where the tail's curve came from, and where it bends
    platform::Ref<platform::Text> textGest;
};

}  // namespace lib
