#pragma once

#include <string>
#include <vector>

#include "levels/files/lh_object.h"
#include "platform/display/display.h"
#include "platform/program/events.h"

namespace levels {

class LevelHavenLoader;
class LHParallaxNode;
class LHSprite;

// Told to the whole program when a sprite left the screen and was put back beyond its other side.
struct LHParallaxSpriteMovedBackNotification {
    LHParallaxNode* object;
    LHSprite* movedSprite;
};

struct LHParallaxPointObject {
    platform::Weak<LHSprite> targetSprite;
    platform::Point ratio;
    platform::Point position, offset, initialPosition;  // of the sprite when it was added
};

// Moves sprites at different paces: by itself (continuous), or as its position is moved.
class LHParallaxNode : public platform::Object {
public:
    // nullptr without a dictionary. It runs at once.
    static platform::Ref<LHParallaxNode> parallaxWithDictionary(const std::optional<LHDictionary>& info,
                                                                LevelHavenLoader* loader);
    ~LHParallaxNode() override;

    void addChild(LHSprite* sprite, platform::Point ratio);
    void removeChild(LHSprite* sprite);
    std::vector<LHSprite*> spritesInNode() const;
    void setSpeed(double value);  // of a continuous one
    void setPaused(bool value) { paused = value; }
    bool isPaused() const { return paused; }
    void setPosition(double x, double y);  // of one that is not
    void setPositionOnPointNode(platform::Point position, LHParallaxPointObject& point, platform::Point delta);
    static LHSize getBounds(double width, double height, double radians);  // of a box that is turned
    void repositionPoint(LHParallaxPointObject& point);
    void enterFrame(const platform::FrameEvent& event);
    void removeSelf();  // the sprites stay

    std::string lhUniqueName;
    LevelHavenLoader* lhParentLoader = nullptr;
    bool isContinuous = false;
    int direction = 0;  // 0 right, 1 left, 2 down, 3 up
    double speed = 1;   // units a second
    platform::Point position, lastPosition;
    bool paused = false;
    bool lhParallaxWasPausedByLoader = false;
    double time = 0;  // of the last frame, in ms
    LHSize winSize;   // of a screen as the editor knows it; the next four count in these
    int screenNumberOnTheRight = 1, screenNumberOnTheLeft = 0, screenNumberOnTheTop = 0, screenNumberOnTheBottom = 0;
    std::vector<LHParallaxPointObject> sprites;

private:
    LHSize largest;  // a box in which each of the sprites has room
};

}  // namespace levels
