#include "lib/skeleton/bone.h"

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

namespace {

Point direction(double degrees) { return {std::cos(degrees * toRadians), std::sin(degrees * toRadians)}; }

// The two axes of a pose, as its parent sees them.
Linear axesOf(const BonePose& pose) {
    Point x = direction(pose.rotation + pose.shearX);
    Point y = pose.shearX == pose.shearY ? Point{-x.y, x.x} : direction(pose.rotation + 90 + pose.shearY);
    return Linear::axes(x * pose.scaleX, y * pose.scaleY);
}

// Stretches as the matrix does along its own axes, but turns and mirrors nothing.
Linear stretchOf(const Linear& m) {
    double alongX = lengthOf(m.xAxis());
    bool isFlat = alongX < 1e-9;
    double across = isFlat ? lengthOf(m.yAxis()) : std::abs(m.determinant()) / alongX;
    if (isFlat && across < 1e-9) return {0, 0, 0, 0};
    Point x = isFlat ? Point{m.d / across, -m.b / across} : m.xAxis() * (1 / alongX);
    double mixed = x.x * x.y * (alongX - across);
    return {x.x * x.x * alongX + x.y * x.y * across, mixed, mixed, x.y * x.y * alongX + x.x * x.x * across};
}

bool losesScale(TransformMode mode) {
    return mode == TransformMode::noScale || mode == TransformMode::noScaleOrReflection;
}

}  // namespace

Bone::Bone(const BoneData& data, Skeleton& skeleton, Bone* parent) : data(&data), skeleton(&skeleton), parent(parent) {
    setToSetupPose();
}

Linear Bone::skeletonScale() const { return {skeleton->scaleX, 0, 0, skeleton->scaleY}; }

Linear Bone::parentWithoutScale() const { return skeletonScale().inverse() * parent->matrix(); }

Linear Bone::turnFrame() const {
    if (!parent || data->transformMode == TransformMode::onlyTranslation) return skeletonScale();
    if (data->transformMode == TransformMode::normal) return parent->matrix();
    Linear above = parentWithoutScale();
    if (data->transformMode == TransformMode::noRotationOrReflection) return skeletonScale() * stretchOf(above);
    double size = std::sqrt(std::abs(above.determinant()));
    if (size < 1e-9) return parent->matrix();
    return skeletonScale() * Linear{above.a / size, above.b / size, above.c / size, above.d / size};
}

void Bone::updateWorldTransform(const BonePose& pose) {
    applied = pose;
    isAppliedValid = true;

    Point place = parent ? parent->localToWorld({pose.x, pose.y})
                         : Point{skeleton->x + pose.x * skeleton->scaleX, skeleton->y + pose.y * skeleton->scaleY};
    worldX = place.x;
    worldY = place.y;

    if (!parent || !losesScale(data->transformMode)) {
        setMatrix(turnFrame() * axesOf(pose));
        return;
    }
    // Points where the parent turns it, at full size, with its own scale and shear on top.
    Linear above = parentWithoutScale();
    Point x = above.apply(direction(pose.rotation));
    double size = lengthOf(x);
    if (size > 1e-9) x = x * (1 / size);
    Point y{-x.y, x.x};
    if (data->transformMode == TransformMode::noScale && above.determinant() < 0) y = y * -1;
    BonePose own = pose;
    own.rotation = 0;
    setMatrix(skeletonScale() * Linear::axes(x, y) * axesOf(own));
}

void Bone::updateAppliedTransform() {
    if (isAppliedValid) return;
    isAppliedValid = true;

    Linear scale = skeletonScale();
    Point place = parent ? parent->worldToLocal(worldPosition())
                         : scale.inverse().apply(worldPosition() - Point{skeleton->x, skeleton->y});
    applied.x = place.x;
    applied.y = place.y;

    Linear own = turnFrame().inverse() * matrix();
    double mirror = own.determinant() < 0 ? -1 : 1;
    double yDirection = angleOf(own.yAxis() * mirror) - 90;
    applied.scaleX = lengthOf(own.xAxis());
    applied.scaleY = lengthOf(own.yAxis()) * mirror;
    applied.rotation = applied.scaleX > 1e-9 ? angleOf(own.xAxis()) : yDirection;
    applied.shearX = 0;
    applied.shearY = wrapDegrees(yDirection - applied.rotation);
}

}  // namespace lib::skeleton
