#pragma once

#include <map>
#include <string>
#include <vector>

#include "levels/level.h"

namespace levels {

// All levels of a game, in one picture: their roads on one layer, what lies behind and before them on others.
class LoaderManager {
public:
    struct Tags {
        int start = 1, goal = 2, ground = 3, test = 6;
    };

    explicit LoaderManager(platform::Group* parent = platform::stage());
    LoaderManager(const LoaderManager&) = delete;
    LoaderManager& operator=(const LoaderManager&) = delete;
    ~LoaderManager() { removeSelf(); }

    void setLevelHavenTags(const Tags& tags) { lhTag = tags; }
    void addLoader(platform::Ref<Level> level);
    LevelObject* spriteWithUniqueName(const std::string& name, const Level& level) const {
        return level.spriteWithUniqueName(name);
    }
    std::vector<platform::Ref<LevelObject>> getAllSprites() const;
    void removeSelf();

    void distribute(Level& level);  // part of addLoader: moves what lies in the level's layer to the manager's

    Tags lhTag;
    std::vector<platform::Ref<Level>> loaders;
    std::vector<platform::Ref<LevelObject>> allSprites;
    platform::Ref<platform::Group> layer;
    // From the back to the front.
    platform::Ref<platform::Group> background, backmost, behind, player, grounds, front, frontCover, foremost;
    platform::Ref<LevelObject> carPosMark, endPosMark;  // where a game starts and ends; nullptr without one
    bool hasTestTag = false;
};

}  // namespace levels
