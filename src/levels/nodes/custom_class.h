#pragma once

#include <map>
#include <optional>
#include <string>

namespace levels {

class LHDictionary;

// Scripts of a level object by what triggers them ("onLoad", "onTouch"). An empty one is the same as none.
using CustomInfo = std::map<std::string, std::string>;

// What the level editor can attach to a node: one of nine classes, each with its own triggers.
struct CustomClass {
    std::string className;
    CustomInfo fields;

    void setPropertiesFromDictionary(const LHDictionary& dictionary);  // a key that it lacks changes nothing
};
std::optional<CustomClass> lh_customClassInstanceWithName(const std::string& name);

}  // namespace levels
