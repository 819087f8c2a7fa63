/*
 * Pulls a list of bones towards a target bone, by shares that begin as a copy of the setup ones.
 * update() sends each bone down one of two paths: the local one changes its applied pose and has
 * the world transform worked out from that, the world one changes its axes and world position
 * directly. In both, the absolute mode mixes in the difference between target and bone, the
 * relative mode adds the target's own values.
 */
#include "lib/skeleton/transform_constraint.h"

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

TransformConstraint::TransformConstraint(const TransformConstraintData& data, std::vector<Bone*> bones, Bone& target)
    : data(&data), bones(std::move(bones)), target(&target), mixes(data.setup) {}

void TransformConstraint::update() {
    if (data->isLocal) target->updateAppliedTransform();
    for (Bone* bone : bones) data->isLocal ? updateLocal(*bone) : updateWorld(*bone);
}

void TransformConstraint::updateLocal(Bone& bone) const {
    bone.updateAppliedTransform();
    BonePose pose = bone.applied;
    const BonePose& other = target->applied;
    if (data->isRelative) {
        pose.rotation += (other.rotation + data->offsetRotation) * mixes.rotate;
        pose.x += (other.x + data->offsetX) * mixes.translate;
        pose.y += (other.y + data->offsetY) * mixes.translate;
        // A scale of 1 changes nothing, so only what goes beyond it is mixed: 1.5 on the target
        // with a share of 0.5 multiplies by 1.25.
        pose.scaleX *= (other.scaleX - 1 + data->offsetScaleX) * mixes.scale + 1;
        pose.scaleY *= (other.scaleY - 1 + data->offsetScaleY) * mixes.scale + 1;
        pose.shearY += (other.shearY + data->offsetShearY) * mixes.shear;
    } else {
        // Wrapping must come before the mix: 340 and -20 degrees are the same turn, but their
        // halves, 170 and -10, are not.
        pose.rotation += wrapDegrees(other.rotation - pose.rotation + data->offsetRotation) * mixes.rotate;
        pose.x += (other.x - pose.x + data->offsetX) * mixes.translate;
        pose.y += (other.y - pose.y + data->offsetY) * mixes.translate;
        pose.scaleX += (other.scaleX - pose.scaleX + data->offsetScaleX) * mixes.scale;
        pose.scaleY += (other.scaleY - pose.scaleY + data->offsetScaleY) * mixes.scale;
        pose.shearY += wrapDegrees(other.shearY - pose.shearY + data->offsetShearY) * mixes.shear;
    }
    bone.updateWorldTransform(pose);
}

void TransformConstraint::updateWorld(Bone& bone) const {
    Linear other = target->matrix();
    Point x = bone.matrix().xAxis();
    Point y = bone.matrix().yAxis();
    double sense = other.determinant() < 0 ? -1 : 1;  // angles run the other way round in a mirrored world
    bool isRelative = data->isRelative;

    if (mixes.rotate != 0) {
        double turn = angleOf(other.xAxis()) + data->offsetRotation * sense - (isRelative ? 0 : angleOf(x));
        turn = wrapDegrees(turn) * mixes.rotate;
        // Both axes turn alike, which keeps their lengths and corner for the scale and shear steps
        // below.
        x = turned(x, turn);
        y = turned(y, turn);
    }
    if (mixes.translate != 0) {
        Point place = target->localToWorld({data->offsetX, data->offsetY});
        Point from = isRelative ? Point{bone.skeleton->x, bone.skeleton->y} : bone.worldPosition();
        bone.worldX += (place.x - from.x) * mixes.translate;
        bone.worldY += (place.y - from.y) * mixes.translate;
    }
    if (mixes.scale != 0) {
        auto factor = [&](Point axis, Point otherAxis, double offset) {
            double from = isRelative ? 1 : lengthOf(axis);
            // An axis without length has no direction to stretch, and the division would blow up.
            if (from < 1e-9) return 1.0;
            // From length 2 towards 4 with a share of 0.5: (2 + 1) / 2 = 1.5, so the axis becomes
            // 3 long.
            return (from + (lengthOf(otherAxis) - from + offset) * mixes.scale) / from;
        };
        x = x * factor(x, other.xAxis(), data->offsetScaleX);
        y = y * factor(y, other.yAxis(), data->offsetScaleY);
    }
    if (mixes.shear != 0) {
        double corner = angleOf(other.yAxis()) - angleOf(other.xAxis());  // between the two axes
        // Measured from a right angle, only the target's skew is added.
        double from = isRelative ? 90 * sense : angleOf(y) - angleOf(x);
        y = turned(y, wrapDegrees(corner - from + data->offsetShearY * sense) * mixes.shear);
    }
    bone.setMatrix(Linear::axes(x, y));
    // The applied pose no longer matches the matrix.
    bone.isAppliedValid = false;
}

}  // namespace lib::skeleton
