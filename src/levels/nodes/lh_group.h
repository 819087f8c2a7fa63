#pragma once

#include <vector>

#include "levels/nodes/lh_node.h"
#include "platform/display/display.h"

namespace levels {

// A node that holds others. It knows them until they are removed or added to another one, wherever a game puts them.
class LHGroup : public platform::Group, public LHNode {
public:
    void addChild(platform::DisplayObject* node, int zOrder = 0);  // on top, whatever the order

protected:
    LHGroup(std::string nodeType, LevelHavenLoader* loader) : LHNode(std::move(nodeType)) { lhParentLoader = loader; }
    void onRemove() override { forget(); }

    std::vector<platform::DisplayObject*> nodes() const;
    template <class Node>
    std::vector<Node*> direct() const {
        std::vector<Node*> found;
        for (platform::DisplayObject* each : nodes())
            if (auto* node = dynamic_cast<Node*>(each)) found.push_back(node);
        return found;
    }

private:
    std::vector<platform::Weak<platform::DisplayObject>> added;
};

}  // namespace levels
