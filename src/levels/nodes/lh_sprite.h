#pragma once

#include <functional>

#include "levels/movement/lh_animation_node.h"
#include "levels/movement/lh_parallax_node.h"
#include "levels/movement/lh_path_node.h"
#include "levels/nodes/lh_node.h"
#include "levels/physics/lh_fixture.h"
#include "levels/physics/lh_joint.h"
#include "platform/display/shapes.h"

namespace levels {

// A sprite of a level: one frame of a sheet, or animations of one. It has no body before it is asked for one.
class LHSprite : public platform::Sprite, public LHNode {
public:
    // nullptr when its picture or what describes it is missing; the log tells which. It lies in no group yet.
    static platform::Ref<LHSprite> spriteWithDictionary(const LHDictionary& info);
    struct Look;
    LHSprite(const LHDictionary& info, Look look);

    std::string shSceneName, shSheetName, shSpriteName;  // document, sheet and frame, where the file names them
    LHDictionary spriteInfo;                             // what it was made from
    double lhScaleWidth = 1, lhScaleHeight = 1;          // as in the file; negative when mirrored
    platform::Weak<LHParallaxNode> lhParallaxNode;

    // ---- Body ----

    void createPhysicObjectForSprite() { createPhysicObjectForSprite(spriteInfo); }
    void createPhysicObjectForSprite(const LHDictionary& info);  // in place of the one it has
    // These forget that a sprite is mirrored, and fit its body to the new scale.
    void transformScaleX(double value) { transformScale(value, yScale()); }
    void transformScaleY(double value) { transformScale(xScale(), value); }
    void transformScale(double value) { transformScale(value, value); }

    std::optional<LHDictionary> lhPhysicalInfo;  // of the last body
    std::vector<LHFixture> lhFixtures;

    // ---- Joints ----

    const std::vector<platform::Ref<LHJoint>>& jointsList() const { return lhAttachedJoint; }
    LHJoint* jointWithUniqueName(const std::string& name) const;
    void removeJoint(LHJoint* joint);
    void removeAllAttachedJoints();

    std::vector<platform::Ref<LHJoint>> lhAttachedJoint;

    // ---- Animation. Without one, setters do nothing ----

    void prepareAnimationNamed(const std::string& name);  // shows its first frame, paused
    void playAnimation();
    void pauseAnimation();
    void restartAnimation();
    int currentAnimationFrame() const;  // from 1; -1 without an animation
    void setAnimationFrame(int number);
    void setNextFrame() { setAnimationFrame(currentAnimationFrame() + 1); }
    void setPreviousFrame() { setAnimationFrame(currentAnimationFrame() - 1); }
    void setNextFrameAndLoop();
    void setPreviousFrameAndLoop();
    bool isAnimationAtLastFrame() const;
    bool isAnimationPaused() const;
    std::string animationName() const;
    int numberOfFrames() const;

    std::vector<platform::Ref<LHAnimationNode>> lhAnimationNodes;  // the main one is the last
    platform::Ref<LHAnimationNode> lhActiveAnimNode;
    bool lhSpriteAnimWasPausedByLoader = false;

    // ---- Path. Without one, setters do nothing ----

    void prepareMovementOnPathWithUniqueName(const std::string& name);  // of a curve; paused
    void startPathMovement();
    void pausePathMovement();
    void stopPathMovement();  // for good: it must be prepared anew
    void restartPathMovement();
    bool isPathMovementPaused() const;
    std::string pathUniqueName() const { return lhPathUniqueName.value_or(""); }
    int pathMovementCurrentPoint() const;  // from 1; -1 without a path

    void setPathMovementSpeed(double seconds);  // for the whole path
    double pathMovementSpeed() const;
    void setPathMovementStartPoint(int value);  // 0 = the first point, 1 = the last
    int pathMovementStartPoint() const;         // -1 without a path, as pathMovementOrientation
    void setPathMovementIsCyclic(bool value);
    bool pathMovementIsCyclic() const;
    void setPathMovementRestartsAtOtherEnd(bool value);
    bool pathMovementRestartsAtOtherEnd() const;
    void setPathMovementOrientation(int value);  // 0 = none, 1 = the x axis looks along the path, 2 = the y axis
    int pathMovementOrientation() const;
    void setPathMovementFlipXAtEnd(bool value);
    bool pathMovementFlipXAtEnd() const;
    void setPathMovementFlipYAtEnd(bool value);
    bool pathMovementFlipYAtEnd() const;
    void setPathMovementRelative(bool value);
    bool pathMovementRelative() const;

    platform::Ref<LHPathNode> lhPathNode;
    std::optional<std::string> lhPathUniqueName;
    // What a path begins with.
    bool pathDefaultFlipX = false, pathDefaultFlipY = false, pathDefaultIsCyclic = false;
    bool pathDefaultRelativeMove = false, pathDefaultRestartOtherEnd = false, pathDefaultStartAtLaunch = false;
    int pathDefaultOrientation = 0, pathDefaultStartPoint = 0;
    double pathDefaultSpeed = 0.2;
    bool lhSpritePathMovementWasPausedByLoader = false;

    // ---- Observers: one a kind can be removed by its kind, the one set last ----

    template <class Notification>
    using Observer = std::function<void(Notification&)>;
    void setAnimationHasEndedObserver(const void* key, Observer<LHAnimationHasEndedNotification> observer);
    void setAnimationHasChangedFrameObserver(const void* key, Observer<LHAnimationFrameNotification> observer);
    void setPathMovementHasEndedObserver(const void* key, Observer<LHPathMovementHasEndedNotification> observer);
    void setAPathmovementHasChangedPointObserver(const void* key,
                                                 Observer<LHPathMovementHasChangedPointNotification> observer);
    void removeAnimationHasEndedObserver();
    void removeAnimationHasChangedFrameObserver();
    void removePathMovementHasEndedObserver();
    void removePathMovementHasChangedPointObserver();

protected:
    void onRemove() override;

private:
    void setTexturePropertiesOnSprite(const LHDictionary& properties);
    void loadPathMovementFromDictionary(const LHDictionary& info);
    void transformScale(double xScale, double yScale);

    // Keys of the observers.
    const void* lhAnimEndedObserver = nullptr;
    const void* lhAnimChangedFrameObserver = nullptr;
    const void* lhPathMoveEndedObserver = nullptr;
    const void* lhPathMoveChangedPointObserver = nullptr;
};

}  // namespace levels
