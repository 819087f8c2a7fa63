#pragma once

#include <string>

#include "app/model/loader/godot/godot_loader.h"
#include "levels/level.h"
#include "levels/level_haven_loader.h"

namespace levels {

struct LoadOptions {
    platform::Point offset;       // counts only with physics
    bool isPhysics = false;       // bodies and joints at once
    bool startAllPaths = false;
};

// A level of the outside editor, as games see it.
class LevelHavenLevel : public Level {
public:
    explicit LevelHavenLevel(const std::string& fileName);
    ~LevelHavenLevel() override { LevelHavenLevel::removeSelf(); }

    // The loader knows more: curves, layers, contacts between tags, further sprites.
    LevelHavenLoader loader;
    std::vector<LHBezier*> allBezierNodes;

    platform::DisplayObject* batchWithUniqueName(const std::string& name) const override;
    std::vector<LHBatch*> getBatchesByName(const std::string& name) const;
    std::vector<LevelObject*> getSpriteByTag(int tag) const { return spritesWithTag(tag); }
    LevelObject* getSpriteByUniqueName(const std::string& name) const;  // the last one
    void addPhysics(double dx, double dy) override;
    void startAllPaths() override { loader.startAllPaths(); }
    void setPaused(bool value) override { loader.setPaused(value); }
    std::vector<platform::Ref<platform::Joint>> jointsWithPattern(const std::string& pattern) const override;
    void removeJoint(const std::string& name) override { loader.removeJoint(name); }
    void removeAllJoints() override { loader.removeAllJoints(); }
    void removeSelf() override;
    void destroy() { removeSelf(); }

private:
    void moveAll(double dx, double dy) override;
};

// A level that the game's own editor exported.
class GodotLevel : public Level {
public:
    explicit GodotLevel(std::unique_ptr<app::GodotLoader> loader);
    ~GodotLevel() override { GodotLevel::removeSelf(); }

    const std::unique_ptr<app::GodotLoader> loader;

    platform::DisplayObject* batchWithUniqueName(const std::string& name) const override;
    void addPhysics(double dx, double dy) override;
    void startAllPaths() override { loader->startAllPaths(); }
    void setPaused(bool value) override;
    std::vector<platform::Ref<platform::Joint>> jointsWithPattern(const std::string& pattern) const override;
    void removeJoint(const std::string& name) override { loader->removeJoint(name); }
    void removeAllJoints() override { loader->removeAllJoints(); }
    void removeSelf() override;
    void destroy() {}  // whoever drops the level ends it

private:
    void moveAll(double dx, double dy) override;
};

// Levels of the outside editor: "<name>.plhs".
namespace load_level {

struct PathOptions {
    std::string spritesPath;  // "" = "sprites" in the levels' folder
    bool dynamicLoad = false;
};
// Holds for every level loaded from now on, until it is called again.
void setLevelPath(const std::string& levelsFolder, const PathOptions& options = {});
platform::Ref<LevelHavenLevel> loadLevel(const std::string& name, const LoadOptions& options = {});
platform::Ref<LevelHavenLevel> load(const std::string& levelsFolder, const std::string& name,
                                    const PathOptions& options = {});

}  // namespace load_level

// Exported levels: "assets/levels/export/<name>.json".
namespace load_level2 {

inline void setLevelPath(const std::string&, const load_level::PathOptions& = {}) {}  // they all lie in one folder
platform::Ref<GodotLevel> loadLevel(const std::string& name, const LoadOptions& options = {});
// A piece that was left out of its level: see LevelObject::godotChildrenInfo.
platform::Ref<GodotLevel> fromDocument(std::shared_ptr<const platform::Json> document, const LoadOptions& options = {});
// A level of the outside editor, from the folder that is set.
platform::Ref<LevelHavenLevel> load(const std::string& levelsFolder, const std::string& name,
                                    const load_level::PathOptions& options = {});

}  // namespace load_level2

}  // namespace levels
