#include "levels/nodes/lh_layer.h"

#include "levels/files/lh_helpers.h"
#include "levels/lh_settings.h"
#include "levels/nodes/lh_wall.h"
#include "platform/program/log.h"

namespace levels {

using platform::DisplayObject;
using platform::Ref;

Ref<LHLayer> LHLayer::layerWithDictionary(const std::optional<LHDictionary>& info, LevelHavenLoader* loader) {
    if (info) return platform::make<LHLayer>(*info, loader);
    platform::log("Invalid LHLayer initialization! - dictionary is nil");
    return nullptr;
}

LHLayer::LHLayer(const LHDictionary& info, LevelHavenLoader* loader) : LHGroup("LHLayer", loader) {
    static int unnamed[2];  // each way of loading counts for itself
    lhUniqueName = info.objectForKey("UniqueName")
                       ? info.stringForKey("UniqueName")
                       : "UntitledLayer_" + std::to_string(unnamed[levelHavenSettings().dynamicLoad]++);
    name = lhUniqueName;
    readCustomClass(info);
    lhZOrder = lh_toInt(info.intForKey("ZOrder"));
    if (std::optional<LHArray> children = info.arrayForKey("Children"))
        for (const LHDictionary& child : children->dicts()) addLayerChildFromDictionary(child);
}

void LHLayer::addLayerChildFromDictionary(const LHDictionary& info) {
    auto add = [this](auto node) {
        if (node) addChild(node, node->lhZOrder);
    };
    const std::string type = info.stringForKey("NodeType");
    if (type == "LHBatch") return add(LHBatch::batchWithDictionary(info, lhParentLoader));
    if (type == "LHBezier") return add(LHBezier::bezierWithDictionary(info));
    if (type == "LHLayer") return add(layerWithDictionary(info, lhParentLoader));
    if (type != "LHSprite") return;
    if (levelHavenSettings().dynamicLoad) dynamicLoadedSprites().push_back({type, info, this});
    else add(LHSprite::spriteWithDictionary(info));
}

template <class Node>
Node* LHLayer::find(const std::string& name) const {
    for (DisplayObject* each : nodes()) {
        if (auto* node = dynamic_cast<Node*>(each); node && node->lhUniqueName == name) return node;
        Node* within = nullptr;
        if (auto* layer = dynamic_cast<LHLayer*>(each)) within = layer->find<Node>(name);
        if constexpr (std::is_same_v<Node, LHSprite>)
            if (auto* batch = dynamic_cast<LHBatch*>(each)) within = batch->spriteWithUniqueName(name);
        if (within) return within;
    }
    return nullptr;
}

template <class Node>
std::vector<Node*> LHLayer::tagged(int tag) const {
    std::vector<Node*> found = direct<Node>();
    std::erase_if(found, [tag](Node* each) { return each->lhTag != tag; });
    return found;
}

LHLayer* LHLayer::layerWithUniqueName(const std::string& name) const { return find<LHLayer>(name); }
LHBatch* LHLayer::batchWithUniqueName(const std::string& name) const { return find<LHBatch>(name); }
LHSprite* LHLayer::spriteWithUniqueName(const std::string& name) const { return find<LHSprite>(name); }
LHBezier* LHLayer::bezierWithUniqueName(const std::string& name) const { return find<LHBezier>(name); }

std::vector<LHLayer*> LHLayer::allLayers() const { return direct<LHLayer>(); }
std::vector<LHBatch*> LHLayer::allBatches() const { return direct<LHBatch>(); }
std::vector<LHBezier*> LHLayer::allBeziers() const { return direct<LHBezier>(); }

std::vector<LHSprite*> LHLayer::allSprites() const {
    std::vector<LHSprite*> found;
    auto add = [&found](const std::vector<LHSprite*>& more) { found.insert(found.end(), more.begin(), more.end()); };
    for (DisplayObject* each : nodes()) {
        if (auto* sprite = dynamic_cast<LHSprite*>(each)) found.push_back(sprite);
        if (auto* batch = dynamic_cast<LHBatch*>(each)) add(batch->allSprites());
        if (auto* layer = dynamic_cast<LHLayer*>(each)) add(layer->allSprites());
    }
    return found;
}

std::vector<LHLayer*> LHLayer::layersWithTag(int tag) const { return tagged<LHLayer>(tag); }
std::vector<LHBatch*> LHLayer::batchesWithTag(int tag) const { return tagged<LHBatch>(tag); }
std::vector<LHBezier*> LHLayer::beziersWithTag(int tag) const { return tagged<LHBezier>(tag); }

std::vector<LHSprite*> LHLayer::spritesWithTag(int tag) const {
    std::vector<LHSprite*> found;
    for (DisplayObject* each : nodes()) {
        if (auto* sprite = dynamic_cast<LHSprite*>(each); sprite && sprite->lhTag == tag) found.push_back(sprite);
        if (auto* batch = dynamic_cast<LHBatch*>(each))
            for (LHSprite* within : batch->spritesWithTag(tag)) found.push_back(within);
    }
    return found;
}

void LHLayer::translateGround(double dx, double dy) {
    for (DisplayObject* each : nodes()) {
        if (auto* layer = dynamic_cast<LHLayer*>(each)) layer->translateGround(dx, dy);
        else if (dynamic_cast<LHBezier*>(each) || dynamic_cast<LHWall*>(each)) each->translate(dx, dy);
    }
}

}  // namespace levels
