/*
 * Keeps the table of the classes a level can attach to a node, with the triggers each of them
 * knows. An instance is made by name with all its scripts empty, and is then filled from the
 * dictionary of the node.
 */
#include "levels/nodes/custom_class.h"

#include <vector>

#include "levels/files/lh_object.h"

namespace levels {

namespace {

const std::map<std::string, std::vector<std::string>>& classes() {
    static const std::map<std::string, std::vector<std::string>> fields{
        {"RotateClass", {"onLoad"}},
        {"MoveLeftRightCLass", {"onLoad"}},
        {"MoveUpDownClass", {"onLoad"}},
        {"PhysicToDynamicClass", {"onRoleCollied"}},
        {"normalwood", {"onRoleCollied"}},
        {"RockDown", {"onRoleCollied"}},
        {"Touchwoodupdown", {"onRoleCollied"}},
        {"IronElevatorDown", {"onRoleCollied"}},
        {"Default",
         {"onCollidedWith", "onRoleCollied", "onLoad", "onRepeatableCollided", "onTouch", "onCamera", "onButtonPress",
          "onButtonRelease", "onPlayerTrigger", "onCollidedWithEnded", "onRptCollidedWith", "onRptCollidedWithEnded",
          "onCounter", "onRptCounter", "onReCarEnd", "onReCarEnd1", "onCarEnd", "onCarEnd1"}},
    };
    return fields;
}

}  // namespace

// Empty for a name that is not in the table.
std::optional<CustomClass> lh_customClassInstanceWithName(const std::string& name) {
    auto known = classes().find(name);
    if (known == classes().end()) return {};
    CustomClass made{name, {}};
    // Indexing creates the entry, so each trigger of the class is present with an empty script.
    for (const std::string& field : known->second) made.fields[field];
    return made;
}

void CustomClass::setPropertiesFromDictionary(const LHDictionary& dictionary) {
    auto read = [&](const std::string& field) {
        if (dictionary.objectForKey(field)) fields[field] = dictionary.stringForKey(field);
    };
    // at throws for a class that is not in the table, so className has to stay the one given by
    // lh_customClassInstanceWithName.
    for (const std::string& field : classes().at(className)) read(field);
    if (className != "Default") return;
    read("onRoleCollied1");  // only there when the level has them
    read("onRepeatableCollided1");
}

}  // namespace levels
