#pragma once

#include "levels/nodes/lh_batch.h"
#include "levels/nodes/lh_bezier.h"

namespace levels {

// Any nodes of a level. The top one, the main layer, holds the whole level.
class LHLayer : public LHGroup {
public:
    // nullptr without a dictionary.
    static platform::Ref<LHLayer> layerWithDictionary(const std::optional<LHDictionary>& info,
                                                      LevelHavenLoader* loader = nullptr);
    LHLayer(const LHDictionary& info, LevelHavenLoader* loader);

    void addLayerChildFromDictionary(const LHDictionary& info);
    bool isMainLayer() const { return lhIsMainLayer; }

    // The first one, also within layers that lie in this one; nullptr when there is none.
    LHLayer* layerWithUniqueName(const std::string& name) const;
    LHBatch* batchWithUniqueName(const std::string& name) const;
    LHSprite* spriteWithUniqueName(const std::string& name) const;
    LHBezier* bezierWithUniqueName(const std::string& name) const;

    // Its own nodes only; sprites at any depth.
    std::vector<LHLayer*> allLayers() const;
    std::vector<LHBatch*> allBatches() const;
    std::vector<LHSprite*> allSprites() const;
    std::vector<LHBezier*> allBeziers() const;

    // Its own nodes only; sprites also within batches.
    std::vector<LHLayer*> layersWithTag(int tag) const;
    std::vector<LHBatch*> batchesWithTag(int tag) const;
    std::vector<LHSprite*> spritesWithTag(int tag) const;
    std::vector<LHBezier*> beziersWithTag(int tag) const;

    void translateGround(double dx, double dy);  // curves and walls, at any depth

    bool lhIsMainLayer = false;

private:
    template <class Node>
    Node* find(const std::string& name) const;
    template <class Node>
    std::vector<Node*> tagged(int tag) const;
};

}  // namespace levels
