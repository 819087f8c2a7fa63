#include "levels/nodes/lh_sprite.h"

#include "levels/files/lh_helpers.h"
#include "levels/files/sh_document_loader.h"
#include "levels/lh_settings.h"
#include "levels/nodes/lh_layer.h"
#include "levels/nodes/lh_sprite_look.h"
#include "platform/program/log.h"

namespace levels {

using platform::Point;
using platform::Ref;

// ---- Making one ----

Ref<LHSprite> LHSprite::spriteWithDictionary(const LHDictionary& info) {
    if (!info.dictForKey("TextureProperties")) return nullptr;
    std::optional<Look> look = Look::createAnimatedSpriteFromDictioary(info);
    if (!look) look = Look::createSingleSpriteFromTextureDictionary(info);
    if (!look) return nullptr;
    Ref<LHSprite> made = platform::make<LHSprite>(info, std::move(*look));
    for (const Ref<LHAnimationNode>& each : made->lhAnimationNodes) each->targetSprite = made;
    if (!made->lhActiveAnimNode) return made;
    const bool playsAtLaunch = made->lhActiveAnimNode->lhAnimAtStart;
    made->prepareAnimationNamed(made->animationName());
    if (playsAtLaunch) made->playAnimation();
    return made;
}

LHSprite::LHSprite(const LHDictionary& info, Look look)
    : Sprite(look.sheet, std::move(look.frames), std::move(look.sequences)),
      LHNode("LHSprite"),
      spriteInfo(info),
      lhAnimationNodes(std::move(look.animations)) {
    if (!lhAnimationNodes.empty()) lhActiveAnimNode = lhAnimationNodes.back();
    setTexturePropertiesOnSprite(*info.dictForKey("TextureProperties"));
    if (look.isPlaceholder) setVisible(false);
    for (auto [key, text] : {std::pair{"SHSceneName", &shSceneName}, std::pair{"SHSheetName", &shSheetName},
                             std::pair{"SHSpriteName", &shSpriteName}})
        if (info.objectForKey(key)) *text = info.stringForKey(key);
    static int unnamed[2];  // each way of loading counts for itself
    lhUniqueName = info.objectForKey("UniqueName")
                       ? info.stringForKey("UniqueName")
                       : "UntitledSprite_" + std::to_string(unnamed[levelHavenSettings().dynamicLoad]++);
    name = lhUniqueName;
    readCustomClass(info);
    loadPathMovementFromDictionary(info);
}

void LHSprite::setTexturePropertiesOnSprite(const LHDictionary& properties) {
    const LHSize size = properties.sizeForKey("Scale");
    lhScaleWidth = size.width * (properties.boolForKey("FlipX") ? -1 : 1);
    lhScaleHeight = size.height * (properties.boolForKey("FlipY") ? -1 : 1);
    setScale(lhScaleWidth, lhScaleHeight);
    setRotation(properties.floatForKey("Angle"));
    setAlpha(properties.floatForKey("Opacity"));
    setVisible(properties.boolForKey("IsDrawable"));
    setPosition(properties.pointForKey("Position"));
    const LHRect color = properties.rectForKey("Color");
    setFillColor({static_cast<float>(color.origin.x), static_cast<float>(color.origin.y),
                  static_cast<float>(color.size.width), 1});
    lhZOrder = lh_toInt(properties.intForKey("ZOrder"));
    lhTag = lh_toInt(properties.intForKey("Tag"));
}

void LHSprite::loadPathMovementFromDictionary(const LHDictionary& info) {
    std::optional<LHDictionary> path = info.dictForKey("PathProperties");
    if (!path || path->isEmpty()) return;
    lhPathUniqueName = path->stringForKey("PathName");
    pathDefaultFlipX = path->boolForKey("PathFlipX");
    pathDefaultFlipY = path->boolForKey("PathFlipY");
    pathDefaultIsCyclic = path->boolForKey("PathIsCyclic");
    pathDefaultRelativeMove = path->boolForKey("PathMoveDelta");
    pathDefaultOrientation = lh_toInt(path->intForKey("PathOrientation"));
    pathDefaultRestartOtherEnd = path->boolForKey("PathOtherEnd");
    pathDefaultSpeed = path->floatForKey("PathSpeed");
    pathDefaultStartAtLaunch = path->boolForKey("PathStartAtLaunch");
    pathDefaultStartPoint = lh_toInt(path->intForKey("PathStartPoint"));
}

void LHSprite::onRemove() {
    if (lhActiveAnimNode) lhActiveAnimNode->targetSprite = {};
    for (const Ref<LHAnimationNode>& each : lhAnimationNodes) each->removeSelf();
    lhAnimationNodes.clear();
    lhActiveAnimNode = nullptr;
    stopPathMovement();
    removeAllAttachedJoints();
    lhFixtures.clear();
    shSceneName.clear();
    shSheetName.clear();
    shSpriteName.clear();
    forget();
    Sprite::onRemove();
}

// ---- Body ----

void LHSprite::createPhysicObjectForSprite(const LHDictionary& info) {
    std::optional<LHDictionary> described = info.dictForKey("PhysicProperties");
    if (!described || isRemoved()) return;
    if (described->boolForKey("HandledBySH")) {
        std::optional<LHDictionary> record = SHDocumentLoader::sharedInstance().dictionaryForSpriteNamed(
            shSpriteName, shSheetName, shSceneName);
        if (record) described = record->dictForKey("PhysicProperties");
    }
    platform::physics().removeBody(this);
    lhFixtures.clear();
    lhPhysicalInfo = described;
    if (!described) return;

    const platform::BodyType type = bodyTypeFromDictionary(*described);
    if (type == platform::BodyType::none) return;
    std::optional<LHArray> shapes = described->arrayForKey("SH_ComplexShapes");
    if (!shapes) return;
    std::vector<platform::Fixture> elements;
    for (const LHDictionary& shape : shapes->dicts()) {
        const int before = static_cast<int>(elements.size());
        lhFixtures.push_back(LHFixture::fixtureWithDictionary(shape, xScale(), yScale(), elements));
        lhFixtures.back().minFixtureIdForThisObject = before + 1;
        lhFixtures.back().maxFixtureIdForThisObject = static_cast<int>(elements.size());
    }
    platform::Body* body = platform::physics().addBody(this, type, elements);
    if (!body) return;
    body->setFixedRotation(described->boolForKey("FixedRot"));
    body->setBullet(described->boolForKey("IsBullet"));
    body->setSleepingAllowed(described->boolForKey("CanSleep"));
    body->setLinearDamping(described->floatForKey("LinearDamping"));
    body->setAngularDamping(described->floatForKey("AngularDamping"));
    body->setAngularVelocity(described->floatForKey("AngularVelocity"));
    body->setGravityScale(described->floatForKey("GravityScale"));
    const Point velocity = described->pointForKey("LinearVelocity");
    body->setLinearVelocity(velocity.x, velocity.y);
}

void LHSprite::transformScale(double xScale, double yScale) {
    setScale(xScale, yScale);
    if (!lhPhysicalInfo) return;
    LHDictionary info;
    info.setObjectForKey(LHObject(*lhPhysicalInfo, LH_DICT_TYPE), "PhysicProperties");
    createPhysicObjectForSprite(info);
}

// ---- Joints ----

LHJoint* LHSprite::jointWithUniqueName(const std::string& name) const {
    for (const Ref<LHJoint>& each : lhAttachedJoint)
        if (each->lhUniqueName == name) return each;
    return nullptr;
}

void LHSprite::removeJoint(LHJoint* joint) {
    if (joint) joint->removeSelf();
}

void LHSprite::removeAllAttachedJoints() {
    while (!lhAttachedJoint.empty()) {
        const Ref<LHJoint> joint = lhAttachedJoint.front();
        joint->removeSelf();
        std::erase(lhAttachedJoint, joint);
    }
}

// ---- Animation ----

void LHSprite::prepareAnimationNamed(const std::string& name) {
    if (lhActiveAnimNode) lhActiveAnimNode->pause();
    lhActiveAnimNode = nullptr;
    for (const Ref<LHAnimationNode>& each : lhAnimationNodes) {
        if (each->lhUniqueName != name) continue;
        setSequence(name);
        lhActiveAnimNode = each;
        each->prepare();
        each->paused = true;
        return;
    }
}

void LHSprite::playAnimation() {
    pauseAnimation();
    if (lhActiveAnimNode) lhActiveAnimNode->play();
}

void LHSprite::pauseAnimation() {
    if (!lhActiveAnimNode) return;
    pause();
    lhActiveAnimNode->pause();
}

void LHSprite::restartAnimation() {
    setAnimationFrame(1);
    playAnimation();
}

void LHSprite::setAnimationFrame(int number) {
    if (lhActiveAnimNode) lhActiveAnimNode->setCurrentFrame(number);
}

void LHSprite::setNextFrameAndLoop() {
    setAnimationFrame(isAnimationAtLastFrame() ? 1 : currentAnimationFrame() + 1);
}

void LHSprite::setPreviousFrameAndLoop() {
    setAnimationFrame(currentAnimationFrame() == 1 ? numberOfFrames() : currentAnimationFrame() - 1);
}

int LHSprite::currentAnimationFrame() const { return lhActiveAnimNode ? lhActiveAnimNode->currentFrame : -1; }
bool LHSprite::isAnimationAtLastFrame() const { return numberOfFrames() == currentAnimationFrame(); }
bool LHSprite::isAnimationPaused() const { return !lhActiveAnimNode || lhActiveAnimNode->paused; }
std::string LHSprite::animationName() const { return lhActiveAnimNode ? lhActiveAnimNode->lhUniqueName : ""; }
int LHSprite::numberOfFrames() const {
    return lhActiveAnimNode ? static_cast<int>(lhActiveAnimNode->lhFrames.size()) : 0;
}

// ---- Path ----

void LHSprite::prepareMovementOnPathWithUniqueName(const std::string& name) {
    LHBezier* curve = nullptr;
    for (const bool isOwn : {true, false})  // of its own level first
        for (LHLayer* layer : LHSettings::sharedInstance().allLHMainLayers)
            if (!curve && (layer->lhParentLoader == lhParentLoader) == isOwn) curve = layer->bezierWithUniqueName(name);
    if (!curve) {
        platform::log("UniqueName " + name + " for path is not valid. Path movement is ignored on sprite " +
                      lhUniqueName);
        return;
    }
    stopPathMovement();
    lhPathNode = LHPathNode::initWithPoints(&curve->lhPathPoints, this);
    lhPathNode->translate(curve->x(), curve->y());
    lhPathUniqueName = name;
    lhPathNode->flipX = pathDefaultFlipX;
    lhPathNode->flipY = pathDefaultFlipY;
    lhPathNode->isCyclic = pathDefaultIsCyclic;
    lhPathNode->axisOrientation = pathDefaultOrientation;
    lhPathNode->restartOtherEnd = pathDefaultRestartOtherEnd;
    lhPathNode->setSpeed(pathDefaultSpeed);
    lhPathNode->setStartAtEndPoint(pathDefaultStartPoint);
    lhPathNode->paused = true;
}

void LHSprite::startPathMovement() {
    if (lhPathNode) lhPathNode->paused = false;
}

void LHSprite::pausePathMovement() {
    if (lhPathNode) lhPathNode->paused = true;
}

void LHSprite::stopPathMovement() {
    pausePathMovement();
    if (lhPathNode) lhPathNode->removeSelf();
    lhPathNode = nullptr;
}

void LHSprite::restartPathMovement() {
    if (lhPathNode) lhPathNode->restart();
}

bool LHSprite::isPathMovementPaused() const { return !lhPathNode || lhPathNode->paused; }
int LHSprite::pathMovementCurrentPoint() const { return lhPathNode ? lhPathNode->currentPoint : -1; }

void LHSprite::setPathMovementSpeed(double seconds) {
    if (lhPathNode) lhPathNode->setSpeed(seconds);
}
double LHSprite::pathMovementSpeed() const { return lhPathNode ? lhPathNode->speed : 0; }

void LHSprite::setPathMovementStartPoint(int value) {
    if (value != 0 && value != 1) return platform::log("Valid start path movement points are 0 and 1");
    if (lhPathNode) lhPathNode->setStartAtEndPoint(value);
}
int LHSprite::pathMovementStartPoint() const { return lhPathNode ? lhPathNode->startAtEndPoint : -1; }

void LHSprite::setPathMovementIsCyclic(bool value) {
    if (lhPathNode) lhPathNode->isCyclic = value;
}
bool LHSprite::pathMovementIsCyclic() const { return lhPathNode && lhPathNode->isCyclic; }

void LHSprite::setPathMovementRestartsAtOtherEnd(bool value) {
    if (lhPathNode) lhPathNode->restartOtherEnd = value;
}
bool LHSprite::pathMovementRestartsAtOtherEnd() const { return lhPathNode && lhPathNode->restartOtherEnd; }

void LHSprite::setPathMovementOrientation(int value) {
    if (value < 0 || value > 2)
        return platform::log(
            "ERROR: Path movement orientation can only be 0 - no orientation 1 - x orientation, 2 - y orientation: "
            "Yours is: " +
            std::to_string(value));
    if (lhPathNode) lhPathNode->axisOrientation = value;
}
int LHSprite::pathMovementOrientation() const { return lhPathNode ? lhPathNode->axisOrientation : -1; }

void LHSprite::setPathMovementFlipXAtEnd(bool value) {
    if (lhPathNode) lhPathNode->flipX = value;
}
bool LHSprite::pathMovementFlipXAtEnd() const { return lhPathNode && lhPathNode->flipX; }

void LHSprite::setPathMovementFlipYAtEnd(bool value) {
    if (lhPathNode) lhPathNode->flipY = value;
}
bool LHSprite::pathMovementFlipYAtEnd() const { return lhPathNode && lhPathNode->flipY; }

void LHSprite::setPathMovementRelative(bool value) {
    if (lhPathNode) lhPathNode->setMoveUsingDelta(value);
}
bool LHSprite::pathMovementRelative() const { return lhPathNode && lhPathNode->moveWithDelta; }

// ---- Observers ----

namespace {

template <class Notification>
void observe(LHSprite& sprite, const void*& known, const void* key, LHSprite::Observer<Notification> observer) {
    known = key;
    sprite.listen<Notification>(key, std::move(observer));
}

template <class Notification>
void forgetObserver(LHSprite& sprite, const void*& known) {
    if (known) sprite.unlisten<Notification>(known);
    known = nullptr;
}

}  // namespace

void LHSprite::setAnimationHasEndedObserver(const void* key, Observer<LHAnimationHasEndedNotification> observer) {
    observe(*this, lhAnimEndedObserver, key, std::move(observer));
}
void LHSprite::setAnimationHasChangedFrameObserver(const void* key, Observer<LHAnimationFrameNotification> observer) {
    observe(*this, lhAnimChangedFrameObserver, key, std::move(observer));
}
void LHSprite::setPathMovementHasEndedObserver(const void* key, Observer<LHPathMovementHasEndedNotification> observer) {
    observe(*this, lhPathMoveEndedObserver, key, std::move(observer));
}
void LHSprite::setAPathmovementHasChangedPointObserver(const void* key,
                                                       Observer<LHPathMovementHasChangedPointNotification> observer) {
    observe(*this, lhPathMoveChangedPointObserver, key, std::move(observer));
}
void LHSprite::removeAnimationHasEndedObserver() {
    forgetObserver<LHAnimationHasEndedNotification>(*this, lhAnimEndedObserver);
}
void LHSprite::removeAnimationHasChangedFrameObserver() {
    forgetObserver<LHAnimationFrameNotification>(*this, lhAnimChangedFrameObserver);
}
void LHSprite::removePathMovementHasEndedObserver() {
    forgetObserver<LHPathMovementHasEndedNotification>(*this, lhPathMoveEndedObserver);
}
void LHSprite::removePathMovementHasChangedPointObserver() {
    forgetObserver<LHPathMovementHasChangedPointNotification>(*this, lhPathMoveChangedPointObserver);
}

}  // namespace levels
