/*
 * Declares the constraint that lays bones along a slot's path. It owns neither the data, the bones
 * nor the slot, which must outlive it; values starts as a copy of the setup.
 */
#pragma once

#include <vector>

#include "lib/skeleton/bone.h"
#include "lib/skeleton/constraint_data.h"
#include "lib/skeleton/path_track.h"

namespace lib::skeleton {

class Slot;

// Strings bones along the path that a slot shows.
class PathConstraint {
public:
    PathConstraint(const PathConstraintData& data, std::vector<Bone*> bones, Slot& target);

    const PathConstraintData* data;
    std::vector<Bone*> bones;
    Slot* target;
    PathValues values;
    bool isActive = false;

    void update();

private:
    double spaceAfter(const Bone& bone) const;
    void place(Bone& bone, const PathTrack::Place& here, const PathTrack::Place& next) const;

    // Both are refilled by every update that finds a path.
    PathTrack track;
    std::vector<double> world;
};

}  // namespace lib::skeleton
