/*
 * Helpers for trees of display objects: they empty and copy groups, work out scale and rotation
 * across all parents, move objects without changing their look, and centre, fit, fade, slide and
 * cover them. Much of it measures in content coordinates and converts the result to those of a
 * group or parent before moving anything. Most functions keep nothing between calls; slide() is
 * different and remembers the last direction of each object. The tap blockers leave their cover in
 * the group and find it again by name.
 */
#include "lib/graphics/display_ext.h"

#include <cmath>
#include <unordered_map>

#include "lib/collections/helper.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "platform/input/touch.h"
#include "platform/program/log.h"

namespace lib {
using platform::Bounds;
using platform::Matrix;

// ---- The tree ----

Ref<Group> newSubGroup(Group* parent) { return parent->add<Group>(); }

void removeAllChildren(Group* group) {
    if (!group) return;
    // Asks for the topmost child anew each time, because cleaning changes the list.
    while (DisplayObject* top = group->child(group->numChildren() - 1)) {
        // Needed for the question after cleaning, when the group may have held the last reference.
        Ref<DisplayObject> kept(top);
        cleanGroup(top);
        // Without this a child whose removeSelf() leaves it in place would keep the loop going for
        // ever.
        if (kept->parent() == group) break;  // it refuses to go
    }
}

void cleanGroup(DisplayObject* object) {
    if (!object) return;
    Ref<DisplayObject> kept(object);
    // Children go before their group. For an object that is no group the cast gives null, and
    // nothing happens here.
    removeAllChildren(dynamic_cast<Group*>(object));
    object->removeSelf();
}

int groupIndexOf(const Group* group, const DisplayObject* child, int start) {
    // Counts from 1, so a child at index 2 gives 3. The result is 0 without a group or when the
    // place lies before start.
    int index = group ? group->indexOf(child) + 1 : 0;
    return index >= start ? index : 0;
}

// The array holds references of its own, so callers can remove or move children while they go
// through it.
std::vector<Ref<DisplayObject>> groupToArray(Group* group) {
    std::vector<Ref<DisplayObject>> children;
    for (int i = 0; i < group->numChildren(); ++i) children.push_back(group->child(i));
    return children;
}

void removeAllEvent(DisplayObject* object) {
    if (auto* group = dynamic_cast<Group*>(object))
        for (const Ref<DisplayObject>& child : groupToArray(group)) removeAllEvent(child);
    object->removeAllButRemovalListeners();
}

void cancelAllTouchEvent(DisplayObject* object) {
    if (auto* group = dynamic_cast<Group*>(object))
        for (const Ref<DisplayObject>& child : groupToArray(group)) cancelAllTouchEvent(child);
    // Every object below gets its own cancelled touch, children first, marked as fake to tell it
    // from a real one.
    platform::TouchEvent event;
    event.phase = platform::TouchPhase::cancelled;
    event.target = object;
    event.fake = true;
    object->dispatch(event);
}

// ---- World transform ----

Point getWorldPosition(const DisplayObject* object) { return object->contentBounds().centre(); }
Point getWorldOrigin(const DisplayObject* object) { return object->localToContent({0, 0}); }

// Adds up bare positions and ignores how the parents are scaled or turned, unlike
// getWorldOrigin().
Point getOffsetFromParent(const DisplayObject* object) {
    Point sum;
    for (; object; object = object->parent()) sum = sum + object->position();
    return sum;
}

double getWorldRotation(const DisplayObject* object) {
    double sum = 0;
    for (; object; object = object->parent()) sum += object->rotation();
    return sum;
}

Scale getWorldScale(const DisplayObject* object) {
    Scale product;
    for (; object; object = object->parent()) product = {product.x * object->xScale(), product.y * object->yScale()};
    return product;
}

Scale absGetWorldScale(const DisplayObject* object) {
    Scale scale = getWorldScale(object);
    return {std::abs(scale.x), std::abs(scale.y)};
}

Scale worldScaleToLocalScale(const DisplayObject* object, Scale world) {
    Scale own = getWorldScale(object);
    // Gives the scale that something inside the object needs in order to appear at the world
    // scale. Where the object comes to 2 and 3 is wanted, that is 1.5.
    return {world.x / own.x, world.y / own.y};
}

Scale getLocalScale(const DisplayObject* object, const DisplayObject* other) {
    return worldScaleToLocalScale(object, getWorldScale(other));
}

// Leaves out the other object's own scale. That scale times this result is what getLocalScale()
// gives.
Scale getLocalScaleDelta(const DisplayObject* object, const DisplayObject* other) {
    return getLocalScale(object, other->parent());
}

double worldRotationToLocalRotation(const DisplayObject* object, double world) {
    return world - getWorldRotation(object);
}

double getLocalRotation(const DisplayObject* object, const DisplayObject* other) {
    return worldRotationToLocalRotation(object, getWorldRotation(other));
}

double getLocalRotationDelta(const DisplayObject* object, const DisplayObject* other) {
    return getLocalRotation(object, other->parent());
}

void changeParent(DisplayObject* object, Group* newParent) {
    // These and the turn below must be read before the insertion, which changes what the object's
    // world values are.
    Scale before = getWorldScale(object), above = getWorldScale(newParent);
    double turn = getWorldRotation(object) - getWorldRotation(newParent);
    if (above.x == 0 || above.y == 0) return newParent->insert(object);  // nothing can be seen in there
    // The object's place, turn and scale as the new parent has to express them for the same look.
    Matrix seen = newParent->contentMatrix().inverse() * object->contentMatrix();
    newParent->insert(object);
    object->setPosition(seen.tx, seen.ty);

    // Read from the matrix, because rotations don't simply add up beneath a mirrored group. Which axis counts as the
    // mirrored one, and how many full turns the object has made, stays as it was.
    double xScale = std::copysign(std::hypot(seen.a, seen.b), before.x / above.x);
    // Without a width no angle can be read from the matrix, so the rotation is left as it is.
    if (xScale == 0) return object->setScale(before.x / above.x, before.y / above.y);
    double degrees = std::atan2(seen.b / xScale, seen.a / xScale) * pairkit::degreesPerRadian;
    // The determinant is the product of both scales, sign included: -6 with an x scale of -2
    // leaves 3 for y.
    object->setScale(xScale, seen.determinant() / xScale);
    // The angle read lies between -180 and 180. If the object was turned by 370 and 10 is read,
    // one full turn is added back.
    object->setRotation(degrees + 360 * std::round((turn - degrees) / 360));
}

bool checkPointInCircle(Point p, const DisplayObject* object) {
    return lengthOf(p, object->position()) <= object->contentWidth() / 2;
}

// ---- Groups and their middle ----

Point midPoint2(Group* group) {
    std::vector<Point> places;
    for (int i = 0; i < group->numChildren(); ++i) places.push_back(group->child(i)->position());
    return midPoint(places);
}

// Adds to the present position, so only an object at 0, 0 ends exactly at CX, CY.
void centerOnSceen(DisplayObject* object) { object->translate(screen::CX, screen::CY); }

void centeringDisplayGroup(Group* group) {
    const Bounds& bounds = group->contentBounds();
    if (bounds.isEmpty) return;
    // Worked out before the first child moves, since each move changes the bounds.
    Point middle = group->contentToLocal(bounds.centre());
    for (const Ref<DisplayObject>& child : groupToArray(group)) {
        auto* inner = dynamic_cast<Group*>(child.get());
        // Inner groups without children stay where they are.
        if (!inner || inner->numChildren() > 0) child->translate(-middle.x, -middle.y);
    }
}

// Makes the group's origin its visible middle while the picture stays in place. With children
// around 100 in an unscaled group at 0, the children move by -100 and the group to 100. A group
// with nothing to see or without a parent is left alone.
void resetGroupCenter(Group* group) {
    const Bounds& bounds = group->contentBounds();
    if (bounds.isEmpty || !group->parent()) return;
    Point middle = group->parent()->contentToLocal(bounds.centre());
    centeringDisplayGroup(group);
    // translate() takes a distance, so the present position is subtracted from the goal.
    group->translate(middle.x - group->x(), middle.y - group->y());
}

void centeringTranslateTo(Group* group, double x, double y) {
    // From here on the group's position is its middle, so the move below brings that middle to x,
    // y.
    resetGroupCenter(group);
    group->translate(x - group->x(), y - group->y());
}

void centeringTranslateBy(Group* group, double dx, double dy) {
    resetGroupCenter(group);
    group->translate(dx, dy);
}

void anchorScale(DisplayObject* object, Point anchor, double factor, DisplayObject* mover) {
    if (factor == 1 || !object->parent()) return;
    // Where the anchor lies now, in the parent's coordinates. The anchor is a share of the bounds:
    // 0 is the low edge, 0.5 the middle, 1 the high edge.
    auto place = [&] {
        const Bounds& bounds = object->contentBounds();
        return object->parent()->contentToLocal(
            {bounds.xMin + anchor.x * bounds.width(), bounds.yMin + anchor.y * bounds.height()});
    };
    Point before = place();
    object->scale(factor, factor);
    // Scaling shifted the anchor, and this is the way back. A box from 0 to 100 that doubles about
    // its middle reaches from -50 to 150; with anchor 0 it must move by 50.
    Point moved = before - place();
    (mover ? mover : object)->translate(moved.x, moved.y);
}

// ---- Fitting ----

ScaleValue getObjectScaleValue(const DisplayObject* object, double width, double height, Zoom mode) {
    double contentWidth = object->contentWidth(), contentHeight = object->contentHeight();
    // Something without width or height cannot be fitted, and dividing by it is avoided.
    if (contentWidth <= 0 || contentHeight <= 0) return {};
    // For an object of 200 by 100 and a space of 400 by 400 these are 2 and 4. zoomEven takes 4
    // and fills the space, letterBox takes 2 and stays inside it.
    double x = width / contentWidth, y = height / contentHeight;
    auto even = [](double factor) { return ScaleValue{{factor, factor}}; };
    switch (mode) {
        case Zoom::zoomEven: return even(std::max(x, y));
        case Zoom::letterBox: return even(std::min(x, y));
        case Zoom::zoomStretch: return {{x, y}};
        // Only ever shrinks. If the object fits already, the factor is 1 and the false says that
        // there is nothing to do.
        case Zoom::clamp: return std::min(x, y) < 1 ? even(std::min(x, y)) : ScaleValue{{1, 1}, false};
        case Zoom::clampToWidth: return even(std::min(x, 1.0));
        case Zoom::clampToHeight: return even(std::min(y, 1.0));
        case Zoom::zoomToWidth: return even(x);
        case Zoom::zoomToHeight: return even(y);
    }
    return {};
}

void zoomObject(DisplayObject* object, double width, double height, Zoom mode) {
    Scale factor = getObjectScaleValue(object, width, height, mode);
    // Multiplies the present scale, which fits because the factor was worked out from the present
    // size.
    object->scale(factor.x, factor.y);
}

Ref<platform::Rect> addFullScreenBackground(Group* parent, const std::string& path, Zoom mode) {
    Ref<platform::Rect> picture = platform::newImage(path);
    if (!picture) picture = newPicture(path, screen::W, screen::H);
    parent->insert(picture);
    picture->translate(screen::CX, screen::CY);
    // Comes after the insertion, because the parent's scale counts in the measured size.
    zoomObject(picture, screen::AW, screen::AH, mode);
    return picture;
}

Ref<platform::Rect> addFullScreenColorBackground(Group* parent, platform::Color color) {
    auto cover = parent->add<platform::Rect>(screen::CX, screen::CY, screen::AW, screen::AH);
    cover->setFillColor(color);
    return cover;
}

// ---- Coming into sight ----

void delayLoad(TimerManager& timerMgr, TransitionManager& transMgr, Makers makers, std::size_t from) {
    // An empty maker ends the whole row, while one that returns nothing is passed over and the
    // next still gets its turn.
    if (from >= makers.size() || !makers[from]) return;
    if (Ref<DisplayObject> made = makers[from]()) {
        made->setAlpha(0);
        transMgr.add(made, {{platform::Field::alpha, 1}}, {.time = 200});
    }
    // Both managers are held by reference and must outlive the waiting timer.
    timerMgr.setTimeout(100, [&timerMgr, &transMgr, makers = std::move(makers), from] {
        delayLoad(timerMgr, transMgr, makers, from + 1);
    });
}

// ---- Sliding panels ----

namespace {

enum class Direction { in, out };
struct LastSlide {
    platform::Weak<DisplayObject> object;
    Direction direction;
};

bool slide(DisplayObject* object, Slide slide, Direction direction) {
    static std::unordered_map<const DisplayObject*, LastSlide> lastSlides;
    auto last = lastSlides.find(object);
    // A second slide in the same direction is refused, even when the first has long ended, until
    // one in the other direction was made. The weak reference matters because a new object can
    // have the address of one that is gone.
    if (last != lastSlides.end() && last->second.object && last->second.direction == direction) return false;
    // Entries of objects that are gone are dropped here, so the map does not grow without end.
    std::erase_if(lastSlides, [](const auto& each) { return !each.second.object; });
    lastSlides[object] = {object, direction};

    if (slide.transMgr) {
        // The running slide is stopped first, or both would move the object at once.
        slide.transMgr->cancel(object);
        slide.transMgr->add(object, std::move(slide.targets), std::move(slide.options));
    } else {
        platform::cancelTransitions(object);
        platform::transitionTo(object, std::move(slide.targets), std::move(slide.options));
    }
    return true;
}

}  // namespace

bool objectTransIn(DisplayObject* object, Slide how) { return slide(object, std::move(how), Direction::in); }
bool objectTransOut(DisplayObject* object, Slide how) { return slide(object, std::move(how), Direction::out); }

// ---- Taps and failures ----

namespace {

constexpr char blockerName[] = "_tapBlocker";
// Only its address is used, as the key under which the listeners are added and taken off again.
const char tapKey = 0;

// Who takes the taps: an unseen cover inside a group, the object itself otherwise.
DisplayObject* tapTaker(DisplayObject* object) {
    auto* group = dynamic_cast<Group*>(object);
    if (!group) return object;
    for (int i = 0; i < group->numChildren(); ++i)
        if (group->child(i)->name == blockerName) return group->child(i);
    return nullptr;
}

DisplayObject* addCover(Group* group) {
    Bounds bounds = group->contentBounds();
    Point low = group->contentToLocal({bounds.xMin, bounds.yMin});
    Point high = group->contentToLocal({bounds.xMax, bounds.yMax});
    // In a mirrored group the low corner can have the larger coordinates, hence the absolute
    // values.
    auto cover = group->add<platform::Rect>((low.x + high.x) / 2, (low.y + high.y) / 2, std::abs(high.x - low.x),
                                            std::abs(high.y - low.y));
    cover->name = blockerName;
    cover->setVisible(false);
    // Lets the cover be hit although it is invisible.
    cover->setHitTestable(true);
    return cover;
}

}  // namespace

void addTapBlocker(DisplayObject* object) {
    DisplayObject* taker = tapTaker(object);
    // Only a group can come back without a taker, so the cast holds. The cover is made once and
    // keeps the size that the group had then.
    if (!taker) taker = addCover(static_cast<Group*>(object));
    taker->listen<platform::TapEvent>(&tapKey, [](platform::TapEvent&) { return true; });
}

void removeTapBlocker(DisplayObject* object) {
    // The cover itself stays in the group for the next addTapBlocker().
    if (DisplayObject* taker = tapTaker(object)) taker->unlisten<platform::TapEvent>(&tapKey);
}

void addSheetBlocker(DisplayObject* sheet) {
    addTapBlocker(sheet);
    // Listens on the sheet itself, not on its cover, and answers true only for the start of a
    // touch. removeTapBlocker() does not take this listener off.
    sheet->listen<platform::TouchEvent>(
        &tapKey, [](platform::TouchEvent& event) { return event.phase == platform::TouchPhase::began; });
}

bool trycallDisplayFunction(const std::function<void()>& call, std::string* message) {
    // Holding references keeps these objects alive, so no new child can get the address of an old
    // one and pass for it.
    std::vector<Ref<DisplayObject>> before = groupToArray(platform::stage());
    auto fail = [&](const char* what) {
        if (message) *message = what;
        platform::log(std::string("display objects could not be made: ") + what);
        // Only direct children of the stage are compared. What the call put into a group that was
        // there before remains.
        for (const Ref<DisplayObject>& child : groupToArray(platform::stage()))
            if (std::find(before.begin(), before.end(), child) == before.end()) cleanGroup(child);
        return false;
    };
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        return fail(error.what());
    } catch (...) {
        return fail("unknown error");
    }
}

}  // namespace lib
