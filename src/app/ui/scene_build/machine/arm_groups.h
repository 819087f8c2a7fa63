#pragma once

#include <unordered_map>
#include <vector>

#include "platform/physics/physics.h"

namespace app {

// Bodies that arm joints weld to each other, in groups. A beam that is pinned onto one of them must not get stuck at
// the others: it passes through every body of the group that has the same material as the one that holds it.
class ArmGroups {
public:
    using Body = platform::DisplayObject;

    // What lies under one point of an arm, topmost first. The first two are welded to each other.
    void add(const std::vector<Body*>& bodies);
    std::vector<Body*> groupOf(Body* body) const;  // itself first; nothing when no arm holds it

    void pin(Body* beam, Body* holder);
    void remove(Body* body);  // it was destroyed: its group may fall apart

private:
    // It holds nothing. It lets the beam pass through a member of its holder's group.
    struct FakeJoint {
        Body *beam, *holder, *member;
        platform::Ref<platform::Joint> joint;
    };
    template <class Condition>
    void cleanFakeJoints(Condition condition);

    std::unordered_map<Body*, std::vector<Body*>> welds;
    std::vector<FakeJoint> fakeJoints;
};

}  // namespace app
