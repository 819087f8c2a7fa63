/*
 * Shifts a set of sprites on each frame, every one by its own ratio, either at a steady speed or
 * by as much as the node's position has changed. The factory fills the node from a dictionary and
 * hooks enterFrame to the program's frame event. A tick works out one common step, scales it for
 * each sprite, applies it through setPositionOnPointNode and, in continuous mode, lets
 * repositionPoint send back what has left the view. The distance of that return rests on the
 * screen numbers and the largest box, which addChild keeps up to date.
 */
#include "levels/movement/lh_parallax_node.h"

#include "levels/files/lh_helpers.h"
#include "levels/level_haven_loader.h"
#include "levels/nodes/lh_sprite.h"
#include "lib/polygon/pairkit.h"
#include "lib/screen.h"
#include "platform/program/log.h"

namespace levels {

using platform::Point;
using platform::programEvents;
using platform::Ref;

namespace {

// The order must match the numbers held in the field direction, as the two are compared directly.
enum Direction { right, left, down, up };

// A mirrored sprite has a negative scale, so only its size counts here. The rotation is in
// degrees, while getBounds takes radians.
LHSize boxOf(const LHSprite& sprite) {
    return LHParallaxNode::getBounds(sprite.width() * std::abs(sprite.xScale()),
                                     sprite.height() * std::abs(sprite.yScale()),
                                     sprite.rotation() / lib::pairkit::degreesPerRadian);
}

// The visible area in the coordinates in which the sprite is placed.
platform::Bounds seenAround(const LHSprite& sprite) {
    const platform::Group* parent = sprite.parent();
    if (!parent) return lib::screen::SCREEN_BOUNDS;
    platform::Bounds seen;
    // Two opposite corners are enough to span the area. In a parent scaled to one half they lie
    // twice as far apart as on the screen.
    seen.add(parent->contentToLocal({lib::screen::L, lib::screen::T}));
    seen.add(parent->contentToLocal({lib::screen::R, lib::screen::B}));
    return seen;
}

// How far a sprite goes back to return out of sight. It is as far for all of a layer, so that those that lie side by
// side stay so; where the view is zoomed out, they go several times as far.
double wayBack(double layer, double screen, double largest, double seen) {
    // With a layer and a screen of 480 and a largest sprite of 100, once is 580. If 480 is seen,
    // 580 / 580 gives one step; if 960 is seen, 1060 / 580 is rounded up to two steps, or 1160.
    // The 0.01 keeps a tiny rounding error from turning an exact 1 into 2.
    const double once = std::max(layer, screen + largest);
    return once * std::max(1.0, std::ceil((seen + largest) / once - 0.01));
}

}  // namespace

Ref<LHParallaxNode> LHParallaxNode::parallaxWithDictionary(const std::optional<LHDictionary>& info,
                                                           LevelHavenLoader* loader) {
    if (!info) {
        platform::log("ERROR: Invalid LHParallaxNode initialization!");
        return nullptr;
    }
    Ref<LHParallaxNode> made = platform::make<LHParallaxNode>();
    made->lhUniqueName = info->stringForKey("UniqueName");
    made->lhParentLoader = loader;
    made->isContinuous = info->boolForKey("ContinuousScrolling");
    made->direction = lh_toInt(info->intForKey("Direction"));
    if (made->isContinuous) made->speed = info->floatForKey("Speed");
    // Has to be set before the sprites are added, because addChild divides by it.
    made->winSize = {lib::screen::W, lib::screen::H};
    if (std::optional<LHArray> sprites = info->arrayForKey("Sprites"))
        for (const LHDictionary& each : sprites->dicts())
            if (LHSprite* sprite = loader ? loader->spriteWithUniqueName(each.stringForKey("SpriteName")) : nullptr)
                made->addChild(sprite, {each.floatForKey("RatioX"), each.floatForKey("RatioY")});
    // The listener holds a plain pointer, so it does not keep the node alive. The destructor
    // unlistens through removeSelf, so no frame reaches a node that is gone.
    LHParallaxNode* node = made.get();
    programEvents().listen<platform::FrameEvent>(node,
                                                 [node](platform::FrameEvent& event) { node->enterFrame(event); });
    return made;
}

LHParallaxNode::~LHParallaxNode() { removeSelf(); }

void LHParallaxNode::addChild(LHSprite* sprite, Point ratio) {
    if (!sprite) {
        platform::log("Argument must not be nil");
        return;
    }
    const Point at = sprite->position();
    sprites.push_back({sprite, ratio, at, at, at});
    sprite->lhParallaxNode = this;
    const LHSize box = boxOf(*sprite);
    largest = {std::max(largest.width, box.width), std::max(largest.height, box.height)};
    // On a screen 480 wide, a sprite at x = 1000 has across = 2, which raises the number on the
    // right to 3. A layer that runs left is then taken to be 3 * 480 = 1440 wide.
    const int across = lh_toInt(at.x / winSize.width), down = lh_toInt(at.y / winSize.height);
    if (screenNumberOnTheRight <= across) screenNumberOnTheRight = across + 1;
    if (across <= screenNumberOnTheLeft) screenNumberOnTheLeft = across - 1;
    if (screenNumberOnTheTop <= down) screenNumberOnTheTop = down + 1;
    if (down <= screenNumberOnTheBottom) screenNumberOnTheBottom = down - 1;
}

// The first entry of the sprite goes; an unknown sprite changes nothing. The largest box and the
// screen numbers do not shrink again.
void LHParallaxNode::removeChild(LHSprite* sprite) {
    auto found = std::find_if(sprites.begin(), sprites.end(),
                              [&](const LHParallaxPointObject& each) { return each.targetSprite.get() == sprite; });
    if (found != sprites.end()) sprites.erase(found);
}

std::vector<LHSprite*> LHParallaxNode::spritesInNode() const {
    std::vector<LHSprite*> found;
    for (const LHParallaxPointObject& each : sprites)
        if (each.targetSprite) found.push_back(each.targetSprite.get());
    return found;
}

// A negative speed becomes 0, so the way round is decided by direction alone.
void LHParallaxNode::setSpeed(double value) {
    if (isContinuous) speed = std::max(value, 0.0);
}

void LHParallaxNode::setPosition(double x, double y) {
    if (!isContinuous) position = {x, y};
}

// Continuous mode uses only the delta and subtracts it; the other mode uses only the target place.
// The sprite must still exist, as it is not checked here.
void LHParallaxNode::setPositionOnPointNode(Point at, LHParallaxPointObject& point, Point delta) {
    LHSprite& sprite = *point.targetSprite.get();
    sprite.setPosition(isContinuous ? sprite.position() - delta : at);
}

LHSize LHParallaxNode::getBounds(double width, double height, double radians) {
    // A box of 100 by 20 turned by 90 degrees gives 20 by 100. The absolute values keep both sides
    // positive in every quadrant.
    const double c = std::abs(std::cos(radians)), s = std::abs(std::sin(radians));
    return {width * c + height * s, width * s + height * c};
}

void LHParallaxNode::repositionPoint(LHParallaxPointObject& point) {
    // Held until the end, so that the sprite outlives the listeners told below.
    const Ref<LHSprite> sprite = point.targetSprite.get();
    const LHSize size = boxOf(*sprite);
    const platform::Bounds seen = seenAround(*sprite);
    const double x = sprite->x(), y = sprite->y();
    const int across = direction == left ? screenNumberOnTheRight : 1 - screenNumberOnTheLeft;
    const int upright = direction == up ? screenNumberOnTheTop : 1 - screenNumberOnTheBottom;
    const double toSide = wayBack(winSize.width * across, lib::screen::RW, largest.width, seen.width());
    const double toEnd = wayBack(winSize.height * upright, lib::screen::RH, largest.height, seen.height());
    // A sprite goes back only once its trailing edge is out of view: 100 wide and running left
    // from a view that starts at 0, it does so at x = -50 or less. The distance is added to where
    // it is, so an overshoot of 3 units is kept and no gap opens to its neighbours.
    if (direction == left && x + size.width / 2 <= seen.xMin) sprite->setX(x + toSide);
    else if (direction == right && x - size.width / 2 >= seen.xMax) sprite->setX(x - toSide);
    else if (direction == down && y - size.height / 2 >= seen.yMax) sprite->setY(y - toEnd);
    else if (direction == up && y + size.height / 2 <= seen.yMin) sprite->setY(y + toEnd);
    else return;
    LHParallaxSpriteMovedBackNotification moved{this, sprite};
    programEvents().dispatchToAll(moved);
}

void LHParallaxNode::enterFrame(const platform::FrameEvent& event) {
    // A listener may drop the last reference to this node while the loop still runs.
    const Ref<LHParallaxNode> kept(this);
    const double seconds = (event.time - time) / 1000;
    const bool isFirst = time == 0;
    // Noted even while paused, so the pause does not count as one long step afterwards.
    // lastPosition is left alone then, so a position set during a pause takes effect on the first
    // tick after it.
    time = event.time;
    if (isFirst || paused) return;
    std::erase_if(sprites, [](const auto& each) { return !each.targetSprite || each.targetSprite->isRemoved(); });
    const Point moved = position - lastPosition;
    // The step is subtracted later, so a positive one leads left or up. At speed 60, half a second
    // and a ratio of 0.5, a sprite moves 15 units. Direction gives only the sign: a sprite with
    // both ratios set moves along both axes.
    const double way = (direction == left || direction == up ? 1 : -1) * speed * seconds;
    for (std::size_t i = 0; i < sprites.size(); ++i) {  // listeners may take sprites out
        // A copy, because a listener that removes sprites would make a reference into the vector
        // invalid.
        LHParallaxPointObject point = sprites[i];
        if (!point.targetSprite) continue;
        const Point by = isContinuous ? point.ratio * way : Point{point.ratio.x * moved.x, point.ratio.y * moved.y};
        setPositionOnPointNode(point.targetSprite->position() + by, point, by);
        if (isContinuous) repositionPoint(point);
    }
    lastPosition = position;
}

// May be called more than once: the list is empty after the first time, and the destructor calls
// it again.
void LHParallaxNode::removeSelf() {
    programEvents().unlisten<platform::FrameEvent>(this);
    for (const LHParallaxPointObject& each : sprites)
        if (each.targetSprite) each.targetSprite->lhParallaxNode = {};
    sprites.clear();
    lhUniqueName.clear();
    lhParentLoader = nullptr;
}

}  // namespace levels
