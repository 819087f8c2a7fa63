#pragma once

#include <string_view>

namespace app::parts {

// What the machine and its tools make of a part by its class. Worked out once from the class's name: a class whose name
// is "Ball" is a marble of the machine, one derived from it is not.
struct PartTraits {
    explicit constexpr PartTraits(std::string_view name)
        : isBall(name == "Ball"),
          isBoundary(name == "Boundary"),
          isCamera(name == "Camera"),
          isManualMotorJoint(name == "ManualMotorJoint"),
          isNote(name == "Note"),
          isFixedPin(name == "FixedPin"),
          isSkinPin(name == "SkinPin"),
          isDeco(name == "Deco"),
          isObject(name == "Object"),
          isTriangle(name == "Triangle"),
          isTrapezoid(name == "RoundedCone" || name == "Trapezoid" || name.starts_with("ConveyorBeltChain")),
          isComponentFromLevel(name == "ComponentFromLevel"),
          isMarbleLancher(name.ends_with("MarbleLancher")),
          isPipe(name.ends_with("Pipe")),
          isChain(name.ends_with("Chain")),
          isBoneConnector(name.starts_with("BoneConnector")),
          isHollow(isPipe || name == "SpecialLL" || name == "SpecialU" || name == "CapsuleHole" ||
                   name == "CircleRing"),
          isNeverJoined(isBall || name == "Launcher") {}

    bool isBall, isBoundary, isCamera, isManualMotorJoint, isNote, isFixedPin, isSkinPin, isDeco, isObject;
    bool isTriangle;   // edited by its corners
    bool isTrapezoid;  // edited by the heights of its sides
    bool isComponentFromLevel, isMarbleLancher, isPipe, isChain, isBoneConnector;

    bool isHollow;       // a connector in its empty middle does not hold it
    bool isNeverJoined;  // by no connector

    bool liesAtBottom() const { return isBoundary || isMarbleLancher || isPipe; }
};

}  // namespace app::parts
