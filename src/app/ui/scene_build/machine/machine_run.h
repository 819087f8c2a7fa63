#pragma once

#include <memory>
#include <vector>

#include "app/ui/scene_build/machine/arm_groups.h"
#include "platform/physics/particles.h"

namespace lib {
class PhysicMTouchDragger;
}

namespace app {

class MachineManager;
namespace parts {
class Base;
}

// One run of a machine, from play to stop. Everything that exists only meanwhile lives here.
class MachineRun {
public:
    explicit MachineRun(MachineManager& machine);
    ~MachineRun();

    // Parts may ask for everything below as soon as they are started.
    void start();
    void stop(bool noDetector);

    void changeTimeScale();  // parts that keep time by themselves are told the speed of the physics
    void addJoint(platform::Ref<platform::Joint> joint, parts::Base* connector);
    bool checkPointOutOfWalls(double x, double y) const;
    void onEatComplete();

    ArmGroups allArms;
    std::vector<platform::Weak<parts::Base>> balls;
    std::unique_ptr<lib::PhysicMTouchDragger> mdragger;
    platform::Ref<platform::ParticleSystem> particleSystem;

private:
    template <class Do>
    void forEachPart(Do act);
    void createParticleSystem();
    void startWorldLoader();  // the level around the machine, with its walls
    void stopWorldLoader();
    void clearJoints();

    MachineManager& machine;
    std::vector<platform::Ref<parts::Base>> parts;  // in the order of adding
    struct JointEntry {
        platform::Ref<platform::Joint> joint;
        platform::Weak<parts::Base> connector;  // hidden or not during the run, it is seen again after it
    };
    std::vector<JointEntry> joints;
    int numMonster = 0;  // parts that still have to eat
    platform::Point bottomWallPlace;
};

}  // namespace app
