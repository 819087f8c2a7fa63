#pragma once

#include <memory>
#include <string>

#include "app/model/loader/godot/curve.h"
#include "lib/game/signal.h"
#include "platform/display/display.h"
#include "platform/program/events.h"

namespace app {

// Moves one object along a curve. It ends with the object that it moves.
class GodotPathFollow : public platform::Object {
public:
    static constexpr const char* SIG_RESTART_AT_OTHER_END = "restart_at_other_end";  // it has turned back

    // Objects of one path share the baked curve; without one, it is made.
    explicit GodotPathFollow(const platform::Json& record, std::shared_ptr<const Curve> curve = nullptr);

    void setTarget(platform::DisplayObject* object);
    platform::DisplayObject* getTarget() const { return target.get(); }
    platform::Point interpolateBaked(double fraction) const;  // of the way, in its present direction
    bool isCurveClosed() const { return curve->isClosed(); }
    void startPathMovement();
    void stopPathMovement();  // time goes on: a new start jumps to where the object would be
    void clearSelf();
    void translate(double dx, double dy);  // its way; others on the same curve stay on theirs
    void enterFrame(const platform::FrameEvent& event);

    const std::shared_ptr<const Curve> curve;
    const std::string name;
    const bool startAtLaunch;
    bool isPaused = false;  // it goes on where it was
    lib::SignalRegistry signals;

private:
    double heading(double part, platform::Point at) const;

    const double timeMax;  // seconds for one run; a path without a time moves nothing
    const double lookahead;
    const bool relativeMove, cyclicMotion, restartAtOtherEnd, flipHorizontalAtEnd, flipVerticleAtEnd, cubicInterp,
        rotateAlonePath;
    int direction;  // 1 or -1
    platform::Point offset;  // of its way from the curve
    platform::Weak<platform::DisplayObject> target;
    std::optional<platform::Point> targetOffset;
    double baseAngle = 0;
    bool isStarted = false;
    double travelTime = 0;
    double lastEventTime = -1;
};

}  // namespace app
