/*
 * Puts two kinds of level, one read by LevelHavenLoader and one by app::GodotLoader, behind the
 * same Level interface. Each level constructor wraps the loader's sprites in adapters and stores
 * them in loadedSprites, so games make the same calls on both kinds. Work on joints, paths and
 * physics goes on to the loader or the sprite. The load functions build a level and then start
 * paths and create bodies as the options ask. Taking a level down goes from the adapters to the
 * loader, because the adapters lean on what the loader made.
 */
#include "levels/load_level.h"

#include "app/model/loader/godot/godot_bezier_track.h"
#include "platform/program/log.h"

namespace levels {

using platform::DisplayObject;
using platform::Json;
using platform::Ref;

namespace {

// Holds a Ref to its sprite, so the calls below need no null check. Name, tag, type and custom
// info are copied once; later changes to the sprite don't show here.
class LevelHavenObject : public LevelObject {
public:
    explicit LevelHavenObject(LHSprite* made) : sprite(made) {
        view = made;
        lhUniqueName = made->lhUniqueName;
        lhTag = made->lhTag;
        lhNodeType = made->lhNodeType;
        lhUserCustomInfo = made->lhUserCustomInfo;
    }
    void createPhysicObjectForSprite() override { sprite->createPhysicObjectForSprite(); }
    // Gives the first shape of the first fixture, or nothing if either list is empty.
    std::optional<platform::Fixture> firstFixture() const override {
        const std::vector<LHFixture>& fixtures = sprite->lhFixtures;
        if (fixtures.empty() || fixtures.front().fixtureShape.empty()) return {};
        return fixtures.front().fixtureShape.front();
    }
    void movePath(DisplayObject* object) override {
        // The path then moves the given object instead of its earlier target. A sprite without a
        // path node ignores the call.
        if (sprite->lhPathNode) sprite->lhPathNode->targetSprite = object;
    }
    void startPathMovement() override { sprite->startPathMovement(); }
    void pausePathMovement() override { sprite->pausePathMovement(); }
    void stopPathMovement() override { sprite->stopPathMovement(); }

private:
    Ref<LHSprite> sprite;
};

// The sprite pointer is plain and doesn't keep its target alive. GodotLevel::removeSelf clears it
// through forgetSprite, so an adapter that someone still holds afterwards does nothing or returns
// an empty result.
class GodotObject : public LevelObject {
public:
    explicit GodotObject(app::GodotSprite& made) : sprite(&made) {
        view = made.view;
        lhUniqueName = made.lhUniqueName;
        lhTag = made.lhTag;
        const Json* info = made.godotData && made.godotData->contains("custom_info")
                               ? &(*made.godotData)["custom_info"]
                               : nullptr;
        // Keeps string values only: {"hit": "boom", "count": 3} leaves just "hit".
        if (info && info->is_object())
            for (const auto& [trigger, script] : info->items())
                if (script.is_string()) lhUserCustomInfo[trigger] = script.get<std::string>();
    }
    void createPhysicObjectForSprite() override {
        if (sprite) sprite->createPhysicObjectForSprite();
    }
    std::optional<platform::Fixture> firstFixture() const override {
        if (!sprite || !sprite->physicProperties || sprite->physicProperties->fixtures.empty()) return {};
        // Passes the view's scale at the time of the call, so the answer can differ after the view
        // is resized. front() relies on fixturesAt giving at least one entry when fixtures isn't
        // empty.
        return sprite->physicProperties->fixturesAt(view->xScale(), view->yScale()).front();
    }
    const app::GodotSprite* godotSprite() const override { return sprite; }
    Ref<DisplayObject> newCopy() const override {
        // A sprite whose data has "children" can't be copied this way, so callers must be ready
        // for nullptr.
        if (!sprite || !sprite->godotData || sprite->godotData->contains("children")) return nullptr;
        constexpr double shownGround = 256;  // of a track
        Ref<DisplayObject> copy;
        // The type of the present view decides: a track is built again as a track with its own
        // options, anything else goes through createGodotSprite.
        if (dynamic_cast<app::GodotBezierTrack*>(sprite->view.get()))
            copy = platform::make<app::GodotBezierTrack>(*sprite->godotData,
                                                         app::GodotBezierTrack::Options{true, shownGround});
        else copy = app::createGodotSprite(*sprite->godotData);
        // Replaces the position and visibility that came from the data, so the caller always
        // starts with a visible copy at the origin.
        copy->setPosition(0, 0);
        copy->setVisible(true);
        return copy;
    }
    void movePath(DisplayObject* object) override {
        if (sprite && sprite->godotPathFollow) sprite->godotPathFollow->setTarget(object);
    }
    void startPathMovement() override {
        if (sprite) sprite->startPathMovement();
    }
    void stopPathMovement() override {
        if (sprite) sprite->stopPathMovement();
    }
    std::shared_ptr<const Json> godotChildrenInfo() const override {
        return sprite ? sprite->godotChildrenInfo() : nullptr;
    }
    void forgetSprite() { sprite = nullptr; }
    // Needs the sprite, so it has to run before forgetSprite.
    void tellView() { sprite->view = view; }  // a script may have put something else in its place

private:
    app::GodotSprite* sprite;  // none once the level is gone
};

}  // namespace

// ---- Of the outside editor ----

LevelHavenLevel::LevelHavenLevel(const std::string& fileName) : loader(fileName) {
    levelFile = fileName;
    loader.instantiateObjects();
    // Without a main layer the level stays empty, and the batch lookups below test the same field
    // before they ask the loader.
    if (!loader.mainLHLayer) return;
    layer = loader.layerWithUniqueName("MAIN_LAYER");
    for (LHSprite* sprite : loader.allSprites()) loadedSprites.push_back(platform::make<LevelHavenObject>(sprite));
    allBezierNodes = loader.allBeziers();
}

DisplayObject* LevelHavenLevel::batchWithUniqueName(const std::string& name) const {
    return loader.mainLHLayer ? loader.batchWithUniqueName(name) : nullptr;
}

std::vector<LHBatch*> LevelHavenLevel::getBatchesByName(const std::string& name) const {
    std::vector<LHBatch*> found = loader.mainLHLayer ? loader.allBatches() : std::vector<LHBatch*>();
    // Keeps every batch of that name, in the loader's order, where batchWithUniqueName gives a
    // single one.
    std::erase_if(found, [&name](LHBatch* each) { return each->lhUniqueName != name; });
    return found;
}

LevelObject* LevelHavenLevel::getSpriteByUniqueName(const std::string& name) const {
    // Walks from the back, so of two sprites named "box" at places 2 and 5 the one at 5 wins; once
    // its view is removed, the one at 2 is found.
    for (auto each = loadedSprites.rbegin(); each != loadedSprites.rend(); ++each)
        if ((*each)->lhUniqueName == name && !(*each)->view->isRemoved()) return *each;
    return nullptr;
}

// The order matters: sprites move first so that bodies arise at the final place, and joints come
// last because they connect bodies that must already exist.
void LevelHavenLevel::addPhysics(double dx, double dy) {
    translateSprite(dx, dy);
    for (const auto& each : loadedSprites) each->createPhysicObjectForSprite();
    loader.createAllJoints();
}

std::vector<Ref<platform::Joint>> LevelHavenLevel::jointsWithPattern(const std::string& pattern) const {
    std::vector<Ref<platform::Joint>> found;
    // A joint whose physicsJoint is still null is skipped, so the result may be shorter than the
    // loader's list of matches.
    for (LHJoint* each : loader.jointsWithPattern(pattern))
        if (each->physicsJoint) found.push_back(each->physicsJoint);
    return found;
}

void LevelHavenLevel::moveAll(double dx, double dy) {
    for (const auto& each : loadedSprites) each->view->translate(dx, dy);
    // The ground gets the same offset as the views, or the sprites would no longer stand on it.
    loader.translateGround(dx, dy);
}

void LevelHavenLevel::removeSelf() {
    // These are plain pointers obtained from the loader, so they are dropped before it is taken
    // down.
    allBezierNodes.clear();
    removeObjects();
    if (layer) layer->removeSelf();
    // The destructor runs this method again; the null layer keeps the second run from removing it
    // twice.
    layer = nullptr;
    loader.removeSelf();
}

// "hill" loads "hill.plhs". Paths start before the bodies are made here, while loadExported does
// it the other way round.
Ref<LevelHavenLevel> load_level::loadLevel(const std::string& name, const LoadOptions& options) {
    auto level = platform::make<LevelHavenLevel>(name + ".plhs");
    if (options.startAllPaths) level->startAllPaths();
    if (options.isPhysics) level->addPhysics(options.offset.x, options.offset.y);
    return level;
}

void load_level::setLevelPath(const std::string& levelsFolder, const PathOptions& options) {
    LevelHavenSettings& settings = levelHavenSettings();
    // With no sprites path, "levels/a" leads to "levels/a/sprites". Each call overwrites all three
    // settings, so dynamicLoad falls back to false unless it is asked for again.
    settings.imagesSubfolder = options.spritesPath.empty() ? levelsFolder + "/sprites" : options.spritesPath;
    settings.levelsSubfolder = levelsFolder;
    settings.dynamicLoad = options.dynamicLoad;
}

Ref<LevelHavenLevel> load_level::load(const std::string& levelsFolder, const std::string& name,
                                      const PathOptions& options) {
    // The folders stay set after this call and hold for later loads as well. The level itself
    // comes without physics or started paths.
    setLevelPath(levelsFolder, options);
    return loadLevel(name);
}

// ---- Exported ones ----

GodotLevel::GodotLevel(std::unique_ptr<app::GodotLoader> made) : loader(std::move(made)) {
    levelFile = loader->levelFile;
    layer = loader->view();
    for (const auto& sprite : loader->loadedSprites) loadedSprites.push_back(platform::make<GodotObject>(*sprite));
}

DisplayObject* GodotLevel::batchWithUniqueName(const std::string& name) const {
    // LoaderManager::distribute takes groups out of the level's layer and notes them in
    // loadedGroups. They are searched first, and the loader is asked only if none fits.
    for (const Ref<DisplayObject>& each : loadedGroups)
        if (each->name == name && !each->isRemoved()) return each;
    return loader->batchWithUniqueName(name);
}

void GodotLevel::addPhysics(double dx, double dy) {
    translateSprite(dx, dy);
    // The offset was applied by the line above; passing it on would ask for the same shift twice.
    loader->addPhysics(0, 0);
}

std::vector<Ref<platform::Joint>> GodotLevel::jointsWithPattern(const std::string& pattern) const {
    std::vector<Ref<platform::Joint>> found;
    for (app::GodotJoint* each : loader->jointsWithPattern(pattern))
        if (each->getPhysicsJoint()) found.push_back(each->getPhysicsJoint());
    return found;
}

void GodotLevel::setPaused(bool value) {
    // Sets the flag on path followers only; bodies are not touched here.
    for (const auto& follower : loader->pathFollows) follower->isPaused = value;
}

void GodotLevel::moveAll(double dx, double dy) {
    // The loader moves the views it knows, so it must first learn of any that were exchanged;
    // otherwise the replacement would stay behind.
    for (const auto& each : loadedSprites) static_cast<GodotObject&>(*each).tellView();
    loader->translateSprite(dx, dy);
}

void GodotLevel::removeSelf() {
    // Adapters may live on in other lists, such as LoaderManager::allSprites, so their pointers
    // are cleared before the loader lets its sprites go.
    for (const auto& object : loadedSprites) static_cast<GodotObject&>(*object).forgetSprite();
    removeObjects();
    layer = nullptr;
    loader->removeSelf();
}

namespace {

// The level may be anybody's: what can't be understood in it costs the whole level, and no more.
template <class Source>
Ref<GodotLevel> loadExported(const Source& source, const std::string& name, const LoadOptions& options) {
    // The try also covers physics and paths, so an error there drops the half-built level, whose
    // destructor takes it down. The caller gets a level around a default-made loader instead of
    // nullptr.
    try {
        auto loader = std::make_unique<app::GodotLoader>(source, app::GodotLoader::Options());
        auto level = platform::make<GodotLevel>(std::move(loader));
        if (options.isPhysics) level->addPhysics(options.offset.x, options.offset.y);
        if (options.startAllPaths) level->startAllPaths();
        return level;
    } catch (const std::exception& error) {
        platform::log("Level " + name + " is damaged: " + error.what());
        return platform::make<GodotLevel>(std::make_unique<app::GodotLoader>());
    }
}

}  // namespace

Ref<GodotLevel> load_level2::loadLevel(const std::string& name, const LoadOptions& options) {
    return loadExported("assets/levels/export/" + name + ".json", name, options);
}

Ref<GodotLevel> load_level2::fromDocument(std::shared_ptr<const Json> document, const LoadOptions& options) {
    // The text only fills the place of a name in the log, since a document has no file name.
    return loadExported(document, "in a level", options);
}

Ref<LevelHavenLevel> load_level2::load(const std::string&, const std::string& name, const load_level::PathOptions&) {
    // Folder and options are ignored, so whatever load_level::setLevelPath set last stays in
    // force.
    return load_level::loadLevel(name);
}

}  // namespace levels
