#pragma once

#include <string>
#include <vector>

namespace lib::skeleton {

struct ConstraintData {
    std::string name;
    int order = 0;                // of all constraints of the skeleton, 0 first
    bool isSkinRequired = false;  // active only while a skin that lists it is worn
    std::vector<int> bones;
};

// The values that animations move are kept apart, so that going back to the setup pose is one assignment.

struct IkValues {
    double mix = 1;
    double softness = 0;
    int bendDirection = 1;  // 1 or -1
    bool compress = false;
    bool stretch = false;
};

struct IkConstraintData : ConstraintData {
    int target = 0;  // a bone
    IkValues setup;
    bool isUniform = false;  // stretching widens the bone as well
};

struct TransformMixes {
    double rotate = 1;
    double translate = 1;
    double scale = 1;
    double shear = 1;
};

struct TransformConstraintData : ConstraintData {
    int target = 0;  // a bone
    TransformMixes setup;
    double offsetRotation = 0;
    double offsetX = 0, offsetY = 0;
    double offsetScaleX = 0, offsetScaleY = 0;
    double offsetShearY = 0;
    bool isRelative = false;
    bool isLocal = false;
};

enum class PositionMode { fixed, percent };
enum class SpacingMode { length, fixed, percent };
enum class RotateMode { tangent, chain, chainScale };

struct PathValues {
    double position = 0;
    double spacing = 0;
    double rotateMix = 1;
    double translateMix = 1;
};

struct PathConstraintData : ConstraintData {
    int target = 0;  // a slot
    PositionMode positionMode = PositionMode::percent;
    SpacingMode spacingMode = SpacingMode::length;
    RotateMode rotateMode = RotateMode::tangent;
    double offsetRotation = 0;
    PathValues setup;
};

}  // namespace lib::skeleton
