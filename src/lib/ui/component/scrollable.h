#pragma once

#include <functional>
#include <memory>

#include "lib/ui/component.h"
#include "lib/ui/component/drag_fingers.h"
#include "platform/display/transition.h"
#include "platform/program/timer.h"

namespace lib {

class TimerManager;
class TransitionManager;

enum class Axis { horizontal, vertical };

// Room that a strip keeps free before its first and after its last cell.
struct Padding {
    double leading = 0;
    double trailing = 0;
};

// Fingers scroll the target within its parent: a rubber band beyond the ends, a short glide after the release, and no
// gap left at either end. A finger that a cell lets go is taken over at its next move.
class Scrollable : public Component {
public:
    static constexpr double restTime = 50;  // ms: a finger that stands still so long has brought the content to rest
    struct Params {
        Axis mode = Axis::horizontal;
        std::shared_ptr<Padding> padding;  // may be shared with the owner, who changes it in place
        bool isScrollable = true;
        double initW = 0, initH = 0;       // how far the content reaches beyond its window
        TimerManager* timerMgr = nullptr;  // default: its own. Whoever gives them keeps them as long as the target
        TransitionManager* transMgr = nullptr;
        std::function<void(platform::TouchEvent&)> touchCallBack;  // every event, before it is handled
        std::function<void(platform::TouchEvent&)> onAfter;        // after a finger has ended
    };
    Scrollable(platform::DisplayObject* target, Params params);

    bool touch(platform::TouchEvent& event);
    void setScrollable(bool value);  // switched off, it lets its fingers go
    // Closes a gap at either end, whether fingers may scroll now or not.
    void snap();
    void stop();  // a glide under way, as a touch does
    void turn(double way);  // towards the end of the content, as a wheel does
    bool fits() const;  // all of it shows at once, with the free room at its ends
    void enable() override;
    void disable() override;

    std::shared_ptr<Padding> padding;
    double initPosX, initPosY;  // where the content stands at its start
    double initW, initH;
    bool isScrollable;
    double speed = 0;  // of the last move, units a step

protected:
    ~Scrollable() override;

private:
    // Where content and window begin and end along the axis, in the window's own units: it may be scaled or turned.
    struct Edges {
        double first, last, windowFirst, windowLast;
    };
    Edges edges() const;
    bool isShown() const { return target() && target()->parent(); }
    void take(const platform::TouchEvent& event);
    void drag(const platform::TouchEvent& event);
    double stepOfFlick(const platform::TouchEvent& event) const;
    static double speedAfter(double step);
    void lift(platform::TouchEvent& event);
    void glide();
    void glideStep(double decrement);
    void stopGlide();
    bool hasGap(const Edges& now) const;
    bool fits(const Edges& now) const;
    void closeGap(bool byProgram);
    platform::TransitionRef moveTo(double position);
    void moveBy(double step);
    double startPosition() const;
    double endPosition() const;

    Axis axis;
    std::unique_ptr<TimerManager> ownTimers;
    std::unique_ptr<TransitionManager> ownTransitions;
    TimerManager* timerMgr;
    TransitionManager* transMgr;
    std::function<void(platform::TouchEvent&)> touchCallBack, onAfter;
    DragFingers fingers;
    double lastMove = -1;  // when a finger last moved the content
    platform::TimerRef slideAuto;
    double glideSpeed = 0;
    platform::TransitionRef turning;
    double turningTo = 0;
};

}  // namespace lib
