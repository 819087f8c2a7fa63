#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>

#include "platform/basics/geometry.h"
#include "platform/basics/object.h"

namespace platform {

class DisplayObject;

// A finger. Real ones are positive, made-up ones may use any other number.
using TouchId = std::int64_t;
constexpr TouchId noTouch = 0;
constexpr TouchId mouseFinger = 1;  // the mouse while its left button is down

enum class TouchPhase { began, moved, ended, cancelled };

// One record for the whole way of an event: every listener may write into it for the next one.
struct TouchEvent {
    TouchPhase phase = TouchPhase::began;
    TouchId id = noTouch;
    double x = 0;  // content units
    double y = 0;
    double xStart = 0;
    double yStart = 0;
    double time = 0;                  // ms since start
    double timeStart = 0;             // when the finger came down
    DisplayObject* target = nullptr;  // whose listener runs now

    // Written by the touch toolkit on the way.
    double dx = 0;
    double dy = 0;
    double dScale = 1;
    double deltaAngle = 0;
    Point scaleCentre;
    bool isFocused = false;
    bool isFromTouchManager = false;
    bool fake = false;     // made by the program
    bool stopped = false;
    DisplayObject* dragTarget = nullptr;
};

constexpr double tapReach = 40;  // content units: a finger that slips less may have tapped

struct TapEvent {
    double x = 0;
    double y = 0;
    int numTaps = 1;
    double time = 0;
    DisplayObject* target = nullptr;
    std::optional<Weak<DisplayObject>> taker;  // of the finger, when it came down
};

// A finger that lay longer or slipped farther than a tap may, as small hands do. Only for whoever asks for it; who listens
// to taps alone keeps it from what lies beneath.
struct SlowTapEvent : TapEvent {};

// Sent to programEvents() when a finger is gone, after its last event, whoever took that: what is kept for a finger is
// forgotten here, because its id comes again.
struct FingerGoneEvent {
    TouchId id = noTouch;
};

// Delivers touches. Real and made-up ones use the same entry.
//
// An event goes to the owner of its finger if there is one. Else it goes from top to bottom through what is hit, from
// the children of a group to the group itself, then to what lies beneath the group, at last to the listeners of
// programEvents(), until a listener returns true. Hidden objects, and those with alpha 0, are hit only when they are
// hit-testable.
class TouchDispatcher {
public:
    // Answers whether a listener took the event.
    bool dispatch(TouchEvent& event);
    // A tap ends at whoever took the finger, a button for example, and at the groups that hold it, unless that listens to
    // taps itself. It reaches nobody when that one has gone with the release: what lies beneath was not meant.
    bool dispatchTap(TapEvent& event);
    bool dispatchSlowTap(SlowTapEvent& event);
    std::optional<Weak<DisplayObject>> taker(TouchId id) const;  // of a finger that is down; none = nobody wanted it

    // All later events of the finger go to this object alone, wherever the finger is. Ends by itself with the finger
    // and with the object. nullptr gives the finger back. Without a finger: the owner of all fingers that have none.
    void setFocus(DisplayObject* object, TouchId id = noTouch);
    DisplayObject* focus(TouchId id) const;

    // Whoever follows a finger that is down hears "cancelled", and nothing more comes from it until it is put down
    // again. The finger whose last event is just being told is none of them.
    void letGoOfAll();

private:
    DisplayObject* ownerOf(TouchId id);
    std::map<TouchId, Weak<DisplayObject>> owners;
    struct Way {
        Point start, last;
        double since = 0;
        std::optional<Weak<DisplayObject>> taker;
    };
    std::map<TouchId, Way> down;
    std::set<TouchId> ignored;
};

TouchDispatcher& touches();

}  // namespace platform
