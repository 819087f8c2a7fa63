#pragma once

#include "levels/nodes/lh_node.h"
#include "platform/display/shapes.h"

namespace levels {

// One side of the box around a level.
class LHWall : public platform::Line, public LHNode {
public:
    LHWall(platform::Point from, platform::Point to, const std::string& name, int tag)
        : Line({from, to}), LHNode("PHYSIC_BOUNDARY_LINE") {
        lhUniqueName = name;
        lhTag = tag;
    }

protected:
    void onRemove() override { forget(); }
};

}  // namespace levels
