/*
 * Places bones one after another along the path attachment of a slot. Each update takes the path's
 * world vertices afresh, measures them into the track, and walks along it by distance. The point
 * where one bone ends is the point where the next begins. Results go straight into the bones'
 * world transforms, blended by the two mixes.
 */
#include "lib/skeleton/path_constraint.h"

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

PathConstraint::PathConstraint(const PathConstraintData& data, std::vector<Bone*> bones, Slot& target)
    : data(&data), bones(std::move(bones)), target(&target), values(data.setup) {}

void PathConstraint::update() {
    if (values.translateMix == 0 && values.rotateMix == 0) return;
    if (!target->attachment || target->attachment->type != AttachmentType::path) return;
    auto& path = static_cast<const PathAttachment&>(*target->attachment);
    path.computeWorldVertices(*target, world);
    track.build(path, world);
    if (track.isEmpty()) return;

    // In percent mode 0.5 on a path 200 long is 100. Otherwise the position is in setup units: 50
    // at a scale of 2 is also 100.
    double distance = values.position * (data->positionMode == PositionMode::percent ? track.length() : track.scale());
    PathTrack::Place here = track.at(distance);
    for (Bone* bone : bones) {
        // Must come before place, which may stretch the x axis that the spacing is scaled by.
        distance += spaceAfter(*bone);
        PathTrack::Place next = track.at(distance);
        place(*bone, here, next);
        here = next;
    }
}

double PathConstraint::spaceAfter(const Bone& bone) const {
    if (data->spacingMode == SpacingMode::percent) return values.spacing * track.length();
    double setupLength = bone.data->length;
    if (setupLength < 1e-5) return values.spacing;
    double boneScale = lengthOf(bone.matrix().xAxis());
    bool withLength = data->spacingMode == SpacingMode::length;
    // A bone of length 40 at scale 2 with a spacing of 5 moves on by 90 with its length, or by 10
    // without. The lower bound of 0 keeps a negative spacing from walking backwards in length
    // mode.
    return (withLength ? std::max(0.0, setupLength + values.spacing) : values.spacing) * boneScale;
}

void PathConstraint::place(Bone& bone, const PathTrack::Place& here, const PathTrack::Place& next) const {
    bone.worldX += (here.point.x - bone.worldX) * values.translateMix;
    bone.worldY += (here.point.y - bone.worldY) * values.translateMix;

    Point x = bone.matrix().xAxis();
    Point y = bone.matrix().yAxis();
    Point way = next.point - here.point;
    bool isChain = data->rotateMode != RotateMode::tangent && lengthOf(way) > 1e-6;
    if (isChain && data->rotateMode == RotateMode::chainScale) {
        double length = bone.data->length * lengthOf(x);
        // A bone 50 long that has to span 75 at a mix of 0.5 is scaled by 1.25. Only x changes, so
        // the thickness stays.
        if (length > 1e-5) x = x * ((lengthOf(way) / length - 1) * values.rotateMix + 1);
    }
    if (values.rotateMix != 0) {
        // In a mirrored target angles run the other way round, so the offset is turned with them.
        double sense = target->bone->matrix().determinant() < 0 ? -1 : 1;
        double wanted = (isChain ? angleOf(way) : here.direction) + data->offsetRotation * sense;
        double turn = wrapDegrees(wanted - angleOf(x)) * values.rotateMix;
        x = turned(x, turn);
        y = turned(y, turn);
    }
    bone.setMatrix(Linear::axes(x, y));
    // The world transform was written directly, so the applied pose no longer agrees with it.
    bone.isAppliedValid = false;
}

}  // namespace lib::skeleton
