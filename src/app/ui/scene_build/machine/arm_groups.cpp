/*
 * Keeps welded bodies as a graph of neighbours and finds a group by walking it. pin() adds fake
 * joints between a beam and the members of its holder's group, and remove() drops those that no
 * longer apply once a body is gone. Each weld must be listed on both sides, because the walk and
 * the removal rely on it.
 */
#include "app/ui/scene_build/machine/arm_groups.h"

#include "app/ui/scene_build/scripts/base.h"

namespace app {
namespace {

template <class List, class Value>
bool includes(const List& list, const Value& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

}  // namespace

void ArmGroups::add(const std::vector<Body*>& bodies) {
    if (bodies.size() < 2) return;
    welds[bodies[0]].push_back(bodies[1]);
    welds[bodies[1]].push_back(bodies[0]);
}

std::vector<ArmGroups::Body*> ArmGroups::groupOf(Body* body) const {
    if (!welds.contains(body)) return {};
    std::vector<Body*> group{body};
    // The group grows while it is walked, hence an index and no iterator. With welds A-B and B-C,
    // starting at A gives A, B, C.
    for (std::size_t i = 0; i < group.size(); ++i)
        for (Body* other : welds.at(group[i]))
            if (!includes(group, other)) group.push_back(other);
    return group;
}

void ArmGroups::pin(Body* beam, Body* holder) {
    parts::Base* beamPart = parts::partOf(beam);
    parts::Base* holderPart = parts::partOf(holder);
    if (!beamPart || !holderPart || !beamPart->isBeam || !beam->body() || beam->body()->isSensor()) return;
    // A mask of 0 collides with nothing, so such a beam needs no fake joints.
    if (!beamPart->filter || beamPart->filter->filter.maskBits == 0) return;
    std::string material = holderPart->getMaterialName();
    if (material.empty()) return;

    for (Body* member : groupOf(holder)) {
        parts::Base* part = parts::partOf(member);
        if (!part || part == holderPart || part == beamPart || part->getMaterialName() != material) continue;
        fakeJoints.push_back({beam, holder, member, platform::physics().fake(beam, member)});
    }
}

template <class Condition>
void ArmGroups::cleanFakeJoints(Condition condition) {
    std::erase_if(fakeJoints, [&](FakeJoint& each) {
        if (!condition(each)) return false;
        if (each.joint) each.joint->removeSelf();
        return true;
    });
}

void ArmGroups::remove(Body* body) {
    auto found = welds.find(body);
    if (found == welds.end()) return;

    std::vector<Body*> fallen;  // beams that the body held
    for (const FakeJoint& each : fakeJoints)
        if (each.holder == body) fallen.push_back(each.beam);
    // Must be read before the welds are cut, or the members would no longer be found.
    std::vector<Body*> group = groupOf(body);
    cleanFakeJoints([&](const FakeJoint& each) { return includes(fallen, each.beam) && includes(group, each.member); });

    for (Body* neighbour : found->second) std::erase(welds[neighbour], body);
    welds.erase(body);
    // In a chain A-B-C without B, a beam held by A loses its joint with C, which has left A's
    // group.
    cleanFakeJoints([&](const FakeJoint& each) { return !includes(groupOf(each.holder), each.member); });
}

}  // namespace app
