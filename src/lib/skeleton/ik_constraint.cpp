#include "lib/skeleton/ik_constraint.h"

#include <algorithm>

namespace lib::skeleton {

namespace {

constexpr double tiny = 1e-4;

// The lower bone's tip runs along an ellipse (a circle, unless the upper bone's scales differ) whose middle lies
// `offset` along the x axis: (offset + across cos, up sin). Answers the cosine for which the tip is `distance` from
// 0, 0, or comes closest to that.
double bendFor(double offset, double across, double up, double distance) {
    double square = across * across - up * up;
    double linear = 2 * offset * across;
    double constant = offset * offset + up * up - distance * distance;
    if (std::abs(square) < tiny * across * across) return std::clamp(-constant / linear, -1.0, 1.0);

    double root = linear * linear - 4 * square * constant;
    if (root >= 0) {
        root = std::sqrt(root);
        for (double cosine : {(-linear + root) / (2 * square), (-linear - root) / (2 * square)})
            if (std::abs(cosine) <= 1) return cosine;
    }
    double middle = std::clamp(-linear / (2 * square), -1.0, 1.0);
    auto miss = [&](double cosine) { return std::abs((square * cosine + linear) * cosine + constant); };
    return std::min({1.0, -1.0, middle}, [&](double x, double y) { return miss(x) < miss(y); });
}

// Slows the tip down over the last stretch of its reach, so that the limb does not snap straight.
double softened(double distance, double fullReach, double softness) {
    double beyond = distance - (fullReach - softness);
    if (softness <= 0 || beyond <= 0) return distance;
    double left = 1 - std::min(1.0, beyond / (2 * softness));
    return fullReach - softness * left * left;
}

}  // namespace

IkConstraint::IkConstraint(const IkConstraintData& data, std::vector<Bone*> bones, Bone& target)
    : data(&data), bones(std::move(bones)), target(&target), values(data.setup) {}

void IkConstraint::update() {
    if (bones.size() == 1) reach(*bones[0]);
    if (bones.size() > 1) reach(*bones.front(), *bones.back());
}

void IkConstraint::reach(Bone& bone) const {
    if (values.mix == 0) return;
    bone.updateAppliedTransform();
    BonePose pose = bone.applied;
    Point way = bone.turnFrame().inverse().apply(target->worldPosition() - bone.worldPosition());
    double distance = lengthOf(way);
    if (distance > 0) {
        double wanted = angleOf(way) - pose.shearX + (pose.scaleX < 0 ? 180 : 0);
        pose.rotation += wrapDegrees(wanted - pose.rotation) * values.mix;
    }
    double length = bone.data->length * std::abs(pose.scaleX);
    if (length > tiny && ((values.compress && distance < length) || (values.stretch && distance > length))) {
        double factor = (distance / length - 1) * values.mix + 1;
        pose.scaleX *= factor;
        if (data->isUniform) pose.scaleY *= factor;
    }
    bone.updateWorldTransform(pose);
}

void IkConstraint::reach(Bone& upper, Bone& lower) const {
    // The lower bone is posed here alone, so it must be posed even when there is nothing to reach for.
    lower.updateAppliedTransform();
    BonePose low = lower.applied;
    if (values.mix == 0) return lower.updateWorldTransform(low);

    upper.updateAppliedTransform();
    BonePose high = upper.applied;
    double scaleX = std::abs(high.scaleX), scaleY = std::abs(high.scaleY);
    if (std::abs(scaleX - scaleY) > tiny || values.stretch) low.y = 0;

    Point way = upper.turnFrame().inverse().apply(target->worldPosition() - upper.worldPosition());
    double distance = lengthOf(way);
    Point joint{high.scaleX * low.x, high.scaleY * low.y};
    double upperLength = lengthOf(joint);
    double lowerLength = lower.data->length * std::abs(low.scaleX);
    if (upperLength < tiny || lowerLength * scaleX < tiny || distance < tiny * tiny) {
        reach(upper);
        return lower.updateWorldTransform(low);
    }
    double fullReach = upperLength + lowerLength * scaleX;
    if (values.stretch) {
        double factor = distance > fullReach ? (distance / fullReach - 1) * values.mix + 1 : 1;
        high.scaleX *= factor;
        if (data->isUniform) high.scaleY *= factor;
    } else {
        distance = softened(distance, fullReach, values.softness * scaleX);
    }

    // Seen with the joint on the x axis: how far the lower bone bends, and where its tip then lies.
    double cosine = bendFor(upperLength, lowerLength * scaleX, lowerLength * scaleY, distance);
    double sine = std::sqrt(std::max(0.0, 1 - cosine * cosine)) * values.bendDirection;
    Point tip{upperLength + lowerLength * scaleX * cosine, lowerLength * scaleY * sine};

    double jointAngle = angleOf(joint);
    double highRotation = angleOf(way) - jointAngle - angleOf(tip);
    high.rotation += wrapDegrees(highRotation - high.rotation) * values.mix;
    high.shearX = high.shearY = 0;

    Point lowDirection = turned({cosine, sine}, jointAngle);
    if (high.scaleX < 0) lowDirection.x *= -1;
    if (high.scaleY < 0) lowDirection.y *= -1;
    double lowRotation = angleOf(lowDirection) - low.shearX + (low.scaleX < 0 ? 180 : 0);
    low.rotation += wrapDegrees(lowRotation - low.rotation) * values.mix;

    upper.updateWorldTransform(high);
    lower.updateWorldTransform(low);
}

}  // namespace lib::skeleton
