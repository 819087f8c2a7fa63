#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "levels/lh_settings.h"
#include "levels/nodes/lh_layer.h"

namespace levels {

// Tags that the level editor offers by name.
enum LevelHaven_TAG {
    DEFAULT_TAG, BACKTIRE, FRONTTIRE, DODGE, GROUND, JUMP, BACKTIRESHADOW, FRONTTIRESHADOW, FRONTWRECK, ROOFWRECK,
    BACKWRECK, DOLLAR, FINISH, FIRE, RING, BOX, TIRE3D, SCRAPCAR, MONSTER, EXHAUSTPIPE, SCRAPCARMUSTANG, CARSHADOW,
    SKIDMARK, SUPEREXHAUSTPIPE, MONSTERWRECK, FLAG, BARREL, TROLLEY, TURNRIGHT, TURNLEFT, STARTTROLLEYRIGHT,
    TROLLEYWHEELJOINT, FIREWORKS, TNTBOX, BALLOON, LIFTBALLOON, HEAD, STARTFROMCAR, AIRBALLOON, FLIPTUTORIAL,
    NUMBER_OF_TAGS
};

class LevelHavenLoader;

// Told to the whole program while a level is built.
struct LHLevelLoadingNotification {
    LevelHavenLoader* object;
    double progress;  // 0 to 1
};

// What a callback between two tags hears of a contact. A is the side whose tag was registered first.
struct LHCollisionEvent {
    platform::DisplayObject* spriteA;
    platform::DisplayObject* spriteB;
    std::string lhFixtureNameA, lhFixtureNameB;  // the object's own name when it has no fixtures
    int lhFixtureIdA = 0, lhFixtureIdB = 0;
    bool hasBegun = true;   // else the contact ended
    bool isEnabled = true;  // before a contact is solved: false lets the two pass through each other in this step
};

// Reads a ".plhs" level file, and makes its nodes when it is told to. A file that is missing or was made by another
// program gives an empty loader: all of its steps do nothing.
class LevelHavenLoader {
public:
    explicit LevelHavenLoader(const std::string& fileName, platform::Folder folder = platform::Folder::resource);
    LevelHavenLoader(const LevelHavenLoader&) = delete;
    LevelHavenLoader& operator=(const LevelHavenLoader&) = delete;
    ~LevelHavenLoader() { removeSelf(); }
    void removeSelf();  // the level, and what was read

    // ---- Building ----

    void instantiateObjects() { createAllNodes(); }  // what games do: bodies, joints and paths come later
    void instantiateSprites() { instantiateObjects(); }
    void OriginalInstantiateObjects();  // everything that the file has
    void createGravity();
    void createAllNodes();
    void createBackgroundColor();  // at the bottom of the main layer
    void createAllJoints();
    void createParallaxes();
    void startAllPaths();
    void createPhysicBoundaries();
    // Moves everything but the sprites: curves, paths, walls and background, also what is made of them later.
    void translateGround(double dx, double dy);

    void removeBackgroundColor();
    void removeAllJoints();
    void removeJoint(const std::string& name);
    bool isGravityZero() const;
    bool hasPhysicBoundaries() const;
    std::optional<LHRect> getPhysicBoundariesRect() const;
    LHRect getGameWorldRect() const { return lhGameWorldRect; }
    void callLoadingProgressWithValue(double value);
    void setPaused(bool value);  // what runs now; going on starts only what this stopped

    // ---- Finding: nullptr or an empty list when there is nothing ----

    LHLayer* layerWithUniqueName(const std::string& name) const;
    LHBatch* batchWithUniqueName(const std::string& name) const;
    LHSprite* spriteWithUniqueName(const std::string& name) const;
    LHBezier* bezierWithUniqueName(const std::string& name) const;
    std::vector<LHLayer*> allLayers() const;  // the main one is the last
    std::vector<LHBatch*> allBatches() const;
    std::vector<LHSprite*> allSprites() const;
    std::vector<LHBezier*> allBeziers() const;
    std::vector<LHLayer*> layersWithTag(int tag) const { return {}; }  // layers have no tags in a file
    std::vector<LHBatch*> batchesWithTag(int tag) const;
    std::vector<LHSprite*> spritesWithTag(int tag) const;
    std::vector<LHBezier*> beziersWithTag(int tag) const;
    LHJoint* jointWithUniqueName(const std::string& name) const;
    LHParallaxNode* parallaxWithUniqueName(const std::string& name) const;
    std::vector<LHJoint*> allJoints() const;
    std::vector<LHParallaxNode*> allParallaxes() const;
    std::vector<LHJoint*> jointsWithTag(int tag) const;
    std::vector<LHJoint*> jointsWithPattern(const std::string& pattern) const;

    // ---- More sprites: nullptr when nothing describes them ----

    platform::Ref<LHSprite> createSpriteWithUniqueName(const std::string& name);  // once more, as the level has it
    platform::Ref<LHSprite> createSpriteFromSHDocument(const std::string& sprite, const std::string& sheet,
                                                       const std::string& document);  // it lies in no layer
    platform::Ref<LHSprite> createAnimatedSpriteFromSHDocument(const std::string& sprite, const std::string& sheet,
                                                               const std::string& document,
                                                               const std::string& animation,
                                                               const std::vector<std::string>& others = {});

    // ---- Contacts between tags. They run inside the physics step ----

    using CollisionCallback = std::function<void(LHCollisionEvent&)>;
    void useLevelHavenCollisionHandling();  // from now on
    void registerBeginOrEndCollisionCallbackBetweenTags(int first, int second, CollisionCallback callback);
    void registerPreCollisionCallbackBetweenTags(int first, int second, CollisionCallback callback);
    void registerPostCollisionCallbackBetweenTags(int first, int second, CollisionCallback callback);
    void cancelBeginOrEndCollisionCallbackBetweenTags(int first, int second);
    void cancelPreCollisionCallbackBetweenTags(int first, int second);
    void cancelPostCollisionCallbackBetweenTags(int first, int second);
    // Old names that levels' games still use.
    void registerPreColisionCallbackBetweenTags(int first, int second, CollisionCallback callback);
    void registerPostColisionCallbackBetweenTags(int first, int second, CollisionCallback callback);
    void collision(platform::CollisionEvent& event);
    void preCollision(platform::PreCollisionEvent& event);
    void postCollision(platform::PostCollisionEvent& event);

    std::optional<LHArray> lhNodes, lhJoints, lhParallaxes;
    std::optional<LHDictionary> lhWb;
    platform::Point lhSafeFrame;
    LHRect lhGameWorldRect, lhBackgroundColor;
    std::optional<platform::Point> lhGravityInfo;
    platform::Ref<LHLayer> mainLHLayer;
    std::map<std::string, platform::Ref<LHJoint>> loadedJoints;
    std::map<std::string, platform::Ref<LHParallaxNode>> loadedParallaxes;
    platform::Ref<platform::Rect> loadedBackgroundObj;

private:
    using CollisionMap = std::map<std::pair<int, int>, CollisionCallback>;
    void processLevelFileFromDictionary(const LHDictionary& level, const std::string& file);
    const LHLayer* mainLayer() const;  // tells of a missing one
    void removeMainLayers();
    void dispatch(const CollisionMap& callbacks, LHCollisionEvent& event, int fixture, int otherFixture);

    std::vector<platform::Ref<LHLayer>> mainLayers;  // the last one is mainLHLayer
    platform::Point offset;                          // of the ground, from its place in the file
    CollisionMap beginOrEndCollisionMap, preCollisionMap, postCollisionMap;
};

}  // namespace levels
