/*
 * Builds a batch from its dictionary and fills it with the sprites listed as its children.
 * Depending on the settings, a sprite is made at once or queued together with its batch for later.
 * Look-ups go through the sprites the group still holds, so removed ones are not found.
 */
#include "levels/nodes/lh_batch.h"

#include "levels/files/lh_helpers.h"
#include "levels/lh_settings.h"
#include "platform/program/log.h"

namespace levels {

using platform::Ref;

Ref<LHBatch> LHBatch::batchWithDictionary(const std::optional<LHDictionary>& info, LevelHavenLoader* loader) {
    if (info) return platform::make<LHBatch>(*info, loader);
    platform::log("Invalid LHBatch initialization! - dictionary is nil");
    return nullptr;
}

// The loader goes to the base first, since addChild hands it on to each sprite made below.
LHBatch::LHBatch(const LHDictionary& info, LevelHavenLoader* loader) : LHGroup("LHBatch", loader) {
    static int unnamed[2];  // each way of loading counts for itself
    lhImagePath = info.stringForKey("SheetImage");
    lhZOrder = lh_toInt(info.intForKey("ZOrder"));
    // The first name present wins. Without any, the first batch of either way of loading becomes
    // UntitledBatch_0, the next UntitledBatch_1.
    lhUniqueName = info.objectForKey("UniqueName")  ? info.stringForKey("UniqueName")
                   : info.objectForKey("SheetName") ? info.stringForKey("SheetName")
                       : "UntitledBatch_" + std::to_string(unnamed[levelHavenSettings().dynamicLoad]++);
    name = lhUniqueName;
    readCustomClass(info);
    if (std::optional<LHArray> children = info.arrayForKey("Children"))
        for (const LHDictionary& child : children->dicts()) addBatchChildFromDictionary(child);
}

void LHBatch::addBatchChildFromDictionary(const LHDictionary& info) {
    const std::string type = info.stringForKey("NodeType");
    if (type == "LHBezier" || type == "LHBatch" || type == "LHLayer")
        return platform::log("ERROR: Batch nodes should not have " + type + " as children.");
    // Other types are passed over without a message.
    if (type != "LHSprite") return;
    if (levelHavenSettings().dynamicLoad) return dynamicLoadedSprites().push_back({type, info, this});
    // A sprite that could not be made is left out.
    if (Ref<LHSprite> sprite = LHSprite::spriteWithDictionary(info)) addChild(sprite, sprite->lhZOrder);
}

// With equal names the one added first is returned, and nullptr if there is none.
LHSprite* LHBatch::spriteWithUniqueName(const std::string& name) const {
    for (LHSprite* each : allSprites())
        if (each->lhUniqueName == name) return each;
    return nullptr;
}

std::vector<LHSprite*> LHBatch::spritesWithTag(int tag) const {
    std::vector<LHSprite*> found = allSprites();
    std::erase_if(found, [tag](LHSprite* each) { return each->lhTag != tag; });
    return found;
}

}  // namespace levels
