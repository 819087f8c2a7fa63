#pragma once

#include "app/ui/scene_build/scripts/pins/wired_joint.h"

namespace app::parts {

// How a switch drives its motor. Ways are 0 for rest, 1 for forwards and -1 for back.
struct SwitchKind {
    double first = 0, other = 1;  // at the start of a run, and after the first touch
    bool isTwoWay = false;        // a switch for each way, else one that changes between the two
};

// A motor with a switch that lies elsewhere: marbles and beams press it.
class SensorMotorJoint : public WiredJoint {
public:
    explicit SensorMotorJoint(SwitchKind kind = {}) : WiredJoint(kind.isTwoWay), kind(kind) {}
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void start(IMachine& machine) override;
    void stop(bool noDetector = false) override;

protected:
    platform::Ref<platform::Joint> createJoint(platform::DisplayObject* a, platform::DisplayObject* b,
                                               platform::Point at) override;
    void onBeforeStop() override;

private:
    void switchCollision(std::size_t end, const platform::CollisionEvent& event);
    void drive(double way);
    void showState();

    const SwitchKind kind;
    double switchState = 0;
    std::optional<double> controlValue;  // since the first touch of the run
    ContactCounts touching[3];           // by end
    platform::Ref<platform::Joint> controlledJoint;
    platform::Weak<platform::DisplayObject> jointTarget;
};

}  // namespace app::parts
