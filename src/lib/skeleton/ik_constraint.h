#pragma once

#include <vector>

#include "lib/skeleton/bone.h"
#include "lib/skeleton/constraint_data.h"

namespace lib::skeleton {

// Turns one bone, or a bone and its child, so that the tip reaches for a target bone.
class IkConstraint {
public:
    IkConstraint(const IkConstraintData& data, std::vector<Bone*> bones, Bone& target);

    const IkConstraintData* data;
    std::vector<Bone*> bones;
    Bone* target;
    IkValues values;
    bool isActive = false;

    void update();

private:
    void reach(Bone& bone) const;
    void reach(Bone& upper, Bone& lower) const;
};

}  // namespace lib::skeleton
