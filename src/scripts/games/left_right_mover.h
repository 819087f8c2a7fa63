#pragma once

#include "lib/ui/component.h"
#include "scripts/games/game_context.h"

namespace scripts {

// Lets an object walk to the left and right. It turns at the edges, unless somebody listens to EnterEdge.
//
//     auto* mover = lib::Component::add<LeftRightMover>(snail, {.context = &context, .facing = -1});
//     mover->move(4);
class LeftRightMover : public lib::Component {
public:
    struct Params {
        GameContext* context = nullptr;  // needed; nothing moves while it is paused
        int facing = 1;                  // to which side the picture looks, and the first way: 1 = right, -1 = left
        std::function<int(platform::Point)> whichDir;  // the side on which a point of the screen lies
        std::function<bool()> isArrivedRightEdge, isArrivedLeftEdge;  // none = no edge there
    };
    LeftRightMover(platform::DisplayObject* target, Params params);

    // What can be listened to: mover->events.listen<EnterEdge>(this, ...).
    struct EnterEdge {
        int edge;  // 1 = the right one
    };
    struct LeaveEdge {
        int edge;
    };
    struct Moving {
        bool isNearEdge;
    };
    platform::EventSource events;

    double getMoveSpeed() const { return moveSpeed; }
    int getMoveDir() const { return moveDir; }
    void setMoveSpeed(double speed) { moveSpeed = speed; }
    void move(double speed, int dir = 0);  // 0 = as before
    void noMove() { moveSpeed = 0; }

    // While it turns, it stands still, and further calls do nothing.
    void turnDir(int dir = 0);  // 0 = round
    void turnDirToScreenPosition(platform::Point point);
    void turnDirToObject(const platform::DisplayObject& other);

    bool isNearEdge() const { return nearEdge; }
    int nearWhichEdge() const { return edge; }
    void onEnterEdge(int which);
    void onLeaveEdge(int which);
    void onMoving();

    void enable() override;
    void disable() override;

private:
    void step();

    Params params;
    double moveSpeed = 0;  // units a frame
    int moveDir;
    int edge = 0;
    bool nearEdge = false;
    platform::TransitionRef turnTransition;
};

}  // namespace scripts
