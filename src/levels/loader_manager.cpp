/*
 * Merges the display objects of several levels into one stack of groups and gathers their sprites.
 * addLoader finds the road and the marks first, because distribute then sorts the layer's children
 * by their place relative to that road. removeSelf drops the groups too, so a level can only be
 * added before it.
 */
#include "levels/loader_manager.h"

namespace levels {

using platform::DisplayObject;
using platform::Group;
using platform::Ref;

LoaderManager::LoaderManager(Group* parent) : layer(parent->add<Group>()) {
    for (Ref<Group>* each : {&background, &backmost, &behind, &player, &grounds, &front, &frontCover, &foremost})
        *each = layer->add<Group>();
}

void LoaderManager::addLoader(Ref<Level> level) {
    level->grounds = level->batchWithUniqueName("road");
    auto mark = [&](Ref<LevelObject>& place, int tag) {
        const std::vector<LevelObject*> tagged = level->spritesWithTag(tag);
        // The last sprite with the tag wins, and a later level replaces the mark of an earlier
        // one.
        if (!tagged.empty()) place = tagged.back();
        return !tagged.empty();
    };
    mark(carPosMark, lhTag.start);
    mark(endPosMark, lhTag.goal);
    // Comes after the start tag so that a test mark overrides it.
    if (mark(carPosMark, lhTag.test)) hasTestTag = true;
    distribute(*level);
    allSprites.insert(allSprites.end(), level->loadedSprites.begin(), level->loadedSprites.end());
    loaders.push_back(std::move(level));
}

void LoaderManager::distribute(Level& level) {
    if (!level.layer) return;
    const int road = level.grounds ? level.layer->indexOf(level.grounds) : -1;
    // insert takes the child out of the layer, so the next one is at 0 again while i counts
    // original places. With the road at 2, children 0 and 1 go behind and 3 onwards to the front;
    // without a road (-1) all go to the front.
    for (int i = 0; Ref<DisplayObject> each = level.layer->child(0); ++i) {
        (i < road ? behind : i == road ? grounds : front)->insert(each);
        level.loadedGroups.push_back(each);
    }
}

std::vector<Ref<LevelObject>> LoaderManager::getAllSprites() const {
    std::vector<Ref<LevelObject>> all;
    for (const Ref<Level>& level : loaders)
        all.insert(all.end(), level->loadedSprites.begin(), level->loadedSprites.end());
    return all;
}

void LoaderManager::removeSelf() {
    for (const Ref<Level>& level : loaders) {
        // Joints go before the levels whose objects they connect.
        level->removeAllJoints();
        level->removeSelf();
    }
    loaders.clear();
    allSprites.clear();
    carPosMark = endPosMark = nullptr;
    if (layer) layer->removeSelf();
    for (Ref<Group>* each :
         {&layer, &background, &backmost, &behind, &player, &grounds, &front, &frontCover, &foremost})
        *each = nullptr;
    hasTestTag = false;
}

}  // namespace levels
