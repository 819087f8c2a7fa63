#include "app/ui/scene_build/machine/spare/density.h"

#include <map>
#include <numeric>

#include "app/ui/scene_build/scripts/connector.h"

namespace app {

using parts::Base;

namespace {

// Which parts hang together.
class Groups {
public:
    Base* leaderOf(Base* part) {
        Base*& above = leaders.try_emplace(part, part).first->second;
        return above == part ? part : above = leaderOf(above);
    }
    void join(Base* a, Base* b) { leaders[leaderOf(a)] = leaderOf(b); }

private:
    std::map<Base*, Base*> leaders;
};

}  // namespace

void calcDensity(const std::vector<Base*>& list) {
    Groups groups;
    for (Base* part : list) {
        const parts::Connector* pin = part->asConnector();
        if (!pin || pin->isRope() || pin->traits().isSkinPin || pin->ends().empty()) continue;
        const platform::Point at = pin->ends().front().point->localToContent({0, 0});
        const std::vector<Base*> held = parts::findContains(list, *pin, at.x, at.y).lower;
        if (held.size() > 1) groups.join(held[0], held[1]);
    }
    std::map<Base*, std::vector<Base*>> members;
    for (Base* part : list)
        if (!part->asConnector()) members[groups.leaderOf(part)].push_back(part);
    for (const auto& [leader, group] : members) {
        if (group.size() < 2) continue;
        const double mass = std::accumulate(group.begin(), group.end(), 0.0, [](double sum, const Base* part) {
            return sum + part->getEstimateMass();
        });
        for (Base* part : group)
            if (!part->filter && part->getArea() > 0)
                part->setPhyscisOptions({.density = mass / static_cast<double>(group.size()) / part->getArea()});
    }
}

}  // namespace app
