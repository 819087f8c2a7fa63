#include "levels/level.h"

namespace levels {

LevelObject* Level::spriteWithUniqueName(const std::string& name) const {
    for (const auto& each : loadedSprites)
        if (each->lhUniqueName == name && !each->view->isRemoved()) return each;
    return nullptr;
}

std::vector<LevelObject*> Level::spritesWithTag(int tag) const {
    std::vector<LevelObject*> found;
    for (const auto& each : loadedSprites)
        if (each->lhTag == tag && !each->view->isRemoved()) found.push_back(each);
    return found;
}

void Level::translateSprite(double dx, double dy) {
    for (const auto& each : loadedSprites) {
        each->loaderID = this;
        each->levelName = levelFile;
    }
    moveAll(dx, dy);
}

void Level::removeObjects() {
    for (const auto& each : std::exchange(loadedSprites, {})) each->view->removeSelf();
    for (const auto& each : std::exchange(loadedGroups, {})) each->removeSelf();
}

}  // namespace levels
