#pragma once

#include "levels/files/lh_object.h"
#include "levels/nodes/custom_class.h"

namespace levels {

class LevelHavenLoader;
class LHGroup;

// What the nodes of a level file have in common: layers, batches, sprites, curves and walls.
class LHNode {
public:
    virtual ~LHNode() = default;

    std::string lhNodeType;  // "LHSprite", ...; empty once the node was removed
    std::string lhUniqueName;
    std::optional<int> lhTag;  // layers and batches have none in the file
    int lhZOrder = 0;          // as the editor told it: nodes lie in the order of the file
    std::string lhUserClassName;
    CustomInfo lhUserCustomInfo;
    LevelHavenLoader* lhParentLoader = nullptr;
    const LHGroup* holder = nullptr;  // the layer or batch that counts it among its own

    const std::string& uniqueName() const { return lhUniqueName; }
    const std::string& userInfoClassName() const { return lhUserClassName; }
    const CustomInfo& userInfo() const { return lhUserCustomInfo; }

protected:
    explicit LHNode(std::string nodeType) : lhNodeType(std::move(nodeType)) {}
    void readCustomClass(const LHDictionary& info);
    void forget();  // a removed node answers no query
};

}  // namespace levels
