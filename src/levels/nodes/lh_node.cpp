#include "levels/nodes/lh_node.h"

namespace levels {

void LHNode::readCustomClass(const LHDictionary& info) {
    std::optional<LHDictionary> described = info.dictForKey("CustomClassInfo");
    if (!described) return;
    std::optional<CustomClass> made = lh_customClassInstanceWithName(described->stringForKey("ClassName"));
    if (!made) return;
    if (std::optional<LHDictionary> fields = described->dictForKey("ClassRepresentation"))
        made->setPropertiesFromDictionary(*fields);
    lhUserClassName = made->className;
    lhUserCustomInfo = std::move(made->fields);
}

void LHNode::forget() {
    lhUniqueName.clear();
    lhNodeType.clear();
    lhTag.reset();
    lhParentLoader = nullptr;
}

}  // namespace levels
