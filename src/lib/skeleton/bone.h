#pragma once

#include <vector>

#include "lib/skeleton/bone_data.h"
#include "lib/skeleton/linear.h"

namespace lib::skeleton {

class Skeleton;

// One bone of a posed skeleton. Animations write `local`; constraints may then pose the bone otherwise: `applied` is
// what the bone really does, and the world matrix is what comes of it.
class Bone {
public:
    Bone(const BoneData& data, Skeleton& skeleton, Bone* parent);

    const BoneData* data;
    Skeleton* skeleton;
    Bone* parent;
    std::vector<Bone*> children;

    BonePose local;
    BonePose applied;
    bool isAppliedValid = false;  // false after a constraint has changed the world matrix by itself

    // A point in the bone's coordinates goes to x a + y b + worldX, x c + y d + worldY.
    double a = 1, b = 0, c = 0, d = 1;
    double worldX = 0, worldY = 0;

    bool isSorted = false;  // while the order of updates is worked out
    bool isActive = true;

    void setToSetupPose() { local = data->setup; }
    void update() { updateWorldTransform(local); }
    void updateWorldTransform(const BonePose& pose);
    // Works `applied` out from the world matrix if a constraint has changed that.
    void updateAppliedTransform();

    Linear matrix() const { return {a, b, c, d}; }
    void setMatrix(const Linear& m) { a = m.a, b = m.b, c = m.c, d = m.d; }
    Point worldPosition() const { return {worldX, worldY}; }
    Point localToWorld(Point p) const { return {p.x * a + p.y * b + worldX, p.x * c + p.y * d + worldY}; }
    Point worldToLocal(Point p) const { return matrix().inverse().apply(p - worldPosition()); }

    // What the bone's own rotation is seen through: its x axis points along turnFrame() applied to its local direction.
    Linear turnFrame() const;

private:
    Linear skeletonScale() const;
    Linear parentWithoutScale() const;  // the parent's matrix as if the skeleton were not scaled
};

}  // namespace lib::skeleton
