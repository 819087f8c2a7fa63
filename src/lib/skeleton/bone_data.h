#pragma once

#include <string>

namespace lib::skeleton {

// What a bone takes over from its parent besides its place.
enum class TransformMode { normal, onlyTranslation, noRotationOrReflection, noScale, noScaleOrReflection };

// A bone's place relative to its parent. Angles in degrees.
struct BonePose {
    double x = 0, y = 0;
    double rotation = 0;
    double scaleX = 1, scaleY = 1;
    double shearX = 0, shearY = 0;
};

struct BoneData {
    int index = 0;
    std::string name;
    int parent = -1;  // its index, which is always the smaller one; -1 = a root
    double length = 0;
    BonePose setup;
    TransformMode transformMode = TransformMode::normal;
    bool isSkinRequired = false;  // active only while a skin that lists it is worn
};

}  // namespace lib::skeleton
