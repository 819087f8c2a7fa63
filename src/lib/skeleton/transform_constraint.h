#pragma once

#include <vector>

#include "lib/skeleton/bone.h"
#include "lib/skeleton/constraint_data.h"

namespace lib::skeleton {

// Makes bones take over the transform of a target bone, or add it to their own.
class TransformConstraint {
public:
    TransformConstraint(const TransformConstraintData& data, std::vector<Bone*> bones, Bone& target);

    const TransformConstraintData* data;
    std::vector<Bone*> bones;
    Bone* target;
    TransformMixes mixes;
    bool isActive = false;

    void update();

private:
    void updateLocal(Bone& bone) const;
    void updateWorld(Bone& bone) const;
};

}  // namespace lib::skeleton
