/*
 * Keeps the tree of drawn objects with their places, boxes and order, and works out matrices and
 * boxes when somebody asks for them. Setters mark what they made stale: a new place raises a
 * shared count, a new box clears flags in the groups above. contentMatrix() and contentBounds()
 * compare versions and redo what is out of date, parents first. Inserting, detaching and removing
 * change the tree; a group holds its children by Ref, while a child points back with a plain
 * pointer that must be cleared when they part.
 */
#include "platform/display/display.h"

#include <algorithm>

#include "platform/physics/physics.h"
#include "platform/program/errors.h"

namespace platform {

// ---- Transforms and bounds. A change is only noted where it happens; whoever asks for a content matrix looks whether
// one of the groups above has got a new one. So moving or zooming a group costs the same, however much it holds. ----

static long changes = 1;        // of any place in any tree
// All objects draw from this one counter, so a move to another parent shows as a different
// versionAbove. 0 is never handed out and stands for "no parent".
static long matrixVersions = 0;

DisplayObject::~DisplayObject() {
    programEvents().unlistenAll(this);  // it may have been dropped without ever being removed
    removeEveryListener();  // those of a class that is gone already must not hear of the end of its contacts
    if (ownBody) physics().removeBody(this);
}

Matrix DisplayObject::localMatrix() const {
    return Matrix::placed(xValue, yValue, rotationValue, xScaleValue, yScaleValue);
}

const Matrix& DisplayObject::contentMatrix() const {
    // Nothing in any tree has moved since the last look. Otherwise the question climbs until it
    // meets an ancestor already checked at this count.
    if (matrixCheckedAt == changes) return content;
    long above = 0;
    if (parentGroup) {
        parentGroup->contentMatrix();
        above = parentGroup->matrixVersion;
    }
    if (placeChanged || above != versionAbove) {
        content = parentGroup ? parentGroup->content * localMatrix() : localMatrix();
        matrixVersion = ++matrixVersions;
        versionAbove = above;
        placeChanged = false;
    }
    matrixCheckedAt = changes;
    return content;
}

const Bounds& DisplayObject::localBounds() const {
    if (!localBoundsKnown) {
        local = measure();
        localBoundsKnown = true;
    }
    return local;
}

Bounds DisplayObject::boundsInParent() const { return localMatrix().boxAround(localBounds()); }

const Bounds& DisplayObject::contentBounds() const {
    contentMatrix();
    // The flag alone isn't enough: moving a group leaves the flags of what lies beneath it
    // untouched, and just the matrix version tells of it.
    if (!contentBoundsKnown || boundsVersion != matrixVersion) {
        shown = removed ? Bounds{} : measureContent();
        contentBoundsKnown = true;
        boundsVersion = matrixVersion;
    }
    return shown;
}

Bounds DisplayObject::measureContent() const { return measureThrough(contentMatrix()); }

Bounds DisplayObject::measureThrough(const Matrix& matrix) const { return matrix.boxAround(localBounds()); }

void DisplayObject::forgetPlace() {
    placeChanged = true;
    ++changes;
}

// Goes up to the root and can't stop at a group whose local box is unknown already:
// measureThrough() passes by the local box of inner groups, so a group above may know its box
// while this one doesn't.
void DisplayObject::forgetBoundsAbove() {
    for (Group* group = parentGroup; group; group = group->parentGroup)
        group->localBoundsKnown = group->contentBoundsKnown = false;
}

// The object's own local box stays valid, as place and scale have no part in it. Its content box
// is found stale by the matrix version.
void DisplayObject::transformChanged() {
    forgetPlace();
    forgetBoundsAbove();
}

void DisplayObject::boundsChanged() {
    localBoundsKnown = contentBoundsKnown = false;
    forgetBoundsAbove();
}

void DisplayObject::place(double x, double y, double degrees) {
    if (x == xValue && y == yValue && degrees == rotationValue) return;
    placeFromBody(x, y, degrees);
    if (ownBody) ownBody->follow();
}

// Doesn't call follow(), so a place that came from the body isn't sent back to it.
void DisplayObject::placeFromBody(double x, double y, double degrees) {
    xValue = x;
    yValue = y;
    rotationValue = degrees;
    transformChanged();
}

void DisplayObject::setScale(double xScale, double yScale) {
    if (xScale == xScaleValue && yScale == yScaleValue) return;
    xScaleValue = xScale;
    yScaleValue = yScale;
    transformChanged();
}

void DisplayObject::setAlpha(double value) { alphaValue = std::clamp(value, 0.0, 1.0); }

// The anchor shifts the box that measure() answers, not the matrix, so the place isn't marked as
// changed.
void DisplayObject::setAnchor(double x, double y) {
    anchorXValue = x;
    anchorYValue = y;
    boundsChanged();
}

// The object's own box is the same hidden or shown; what changes is whether the groups above count
// it.
void DisplayObject::setVisible(bool value) {
    if (visible == value) return;
    visible = value;
    forgetBoundsAbove();
}

void DisplayObject::setHitTestable(bool value) {
    if (hitTestable == value) return;
    hitTestable = value;
    forgetBoundsAbove();
}

double DisplayObject::width() const { return localBounds().width(); }
double DisplayObject::height() const { return localBounds().height(); }

double DisplayObject::field(Field which) const {
    switch (which) {
        case Field::x: return xValue;
        case Field::y: return yValue;
        case Field::xScale: return xScaleValue;
        case Field::yScale: return yScaleValue;
        case Field::rotation: return rotationValue;
        case Field::alpha: return alphaValue;
        case Field::width: return width();
        case Field::height: return height();
    }
    return 0;
}

void DisplayObject::setField(Field which, double value) {
    switch (which) {
        case Field::x: return setX(value);
        case Field::y: return setY(value);
        case Field::xScale: return setXScale(value);
        case Field::yScale: return setYScale(value);
        case Field::rotation: return setRotation(value);
        case Field::alpha: return setAlpha(value);
        case Field::width: return setWidth(value);
        case Field::height: return setHeight(value);
    }
}

void DisplayObject::setMask(Ref<Texture> texture, Point at, double xScale, double yScale) {
    mask = texture ? std::make_shared<Mask>(Mask{std::move(texture), at, xScale, yScale}) : nullptr;
}

// ---- The tree ----

bool DisplayObject::isOnStage() const {
    const DisplayObject* object = this;
    while (object->parentGroup) object = object->parentGroup;
    return object == stage();
}

void DisplayObject::toFront() {
    if (parentGroup) parentGroup->insert(this);
}

void DisplayObject::toBack() {
    if (parentGroup) parentGroup->insert(0, this);
}

void DisplayObject::detach() {
    if (!parentGroup) return;
    // The parent's list may hold the last reference, and erasing it would destroy the object in
    // the middle of this method.
    Ref<DisplayObject> kept(this);
    // Has to come before parentGroup is cleared, since it finds the groups through it.
    forgetBoundsAbove();
    std::erase_if(parentGroup->children, [this](const Ref<DisplayObject>& each) { return each.get() == this; });
    parentGroup = nullptr;
    forgetPlace();
}

void DisplayObject::removeSelf() {
    if (removed) return;
    Ref<DisplayObject> kept(this);
    // Set before any listener runs, so that a nested removeSelf returns at once and insert refuses
    // the object.
    removed = true;
    RemovalEvent event;
    dispatchToAll(event);
    guarded([this] { onRemove(); });  // whatever goes wrong there, the object is gone
    if (auto* group = dynamic_cast<Group*>(this)) group->removeChildren();
    if (ownBody) physics().removeBody(this);
    programEvents().unlistenAll(this);
    removeEveryListener();
    detach();
    // detach() cleared the boxes above, not this one. Now contentBounds() answers an empty box.
    contentBoundsKnown = false;
}

Group::~Group() {
    // Children that somebody still holds go on living without this group.
    for (auto& child : children) {
        // The plain pointer back would otherwise outlive the group.
        child->parentGroup = nullptr;
        child->forgetPlace();
    }
}

int Group::indexOf(const DisplayObject* child) const {
    auto found = std::find_if(children.begin(), children.end(), [&](const auto& each) { return each.get() == child; });
    return found == children.end() ? -1 : static_cast<int>(found - children.begin());
}

void Group::insert(DisplayObject* child) { insert(numChildren(), child); }

void Group::insert(int index, DisplayObject* child) {
    if (!child || child == this || child->removed || removed) return;
    for (Group* above = parentGroup; above; above = above->parentGroup)
        if (above == child) return;  // a group can't lie within itself
    Ref<DisplayObject> kept(child);
    index = std::clamp(index, 0, numChildren());
    if (child->parentGroup == this) {
        int from = indexOf(child);
        // Taking the child out shifts those above it down by one. With A, B, C, insert(2, A) gives
        // index 1 and so B, A, C: A lies directly below C, which stood at 2.
        if (from < index) --index;
        if (from == index) return;
        children.erase(children.begin() + from);
        children.insert(children.begin() + index, kept);
        return;
    }
    // The child comes from another group or none, so this can't shift the index here.
    child->detach();
    child->parentGroup = this;
    children.insert(children.begin() + index, kept);
    child->transformChanged();
}

void Group::removeChildren() {
    // Takes the bottom child anew in each round, because listeners may change the list meanwhile.
    // Children they insert into a group that lives on are removed too.
    while (!children.empty()) {
        Ref<DisplayObject> bottom = children.front();
        bottom->removeSelf();
        bottom->detach();  // whatever a replaced removeSelf did
    }
}

Bounds Group::measure() const { return measureThrough({}); }

// Carries the whole matrix down to the single objects instead of boxing boxes. A square of 10
// turned by 45 degrees in a group turned by 45 gives a box 10 wide; a box around its box would be
// 20.
Bounds Group::measureThrough(const Matrix& matrix) const {
    Bounds all;
    for (const auto& child : children)
        if (child->countsForBounds()) all.add(child->measureThrough(matrix * child->localMatrix()));
    return all;
}

// Uses the boxes that the children keep, so those that haven't changed aren't measured again.
Bounds Group::measureContent() const {
    Bounds all;
    for (const auto& child : children)
        if (child->countsForBounds()) all.add(child->contentBounds());
    return all;
}

void Container::setSize(double width, double height) {
    boxWidth = width;
    boxHeight = height;
    boundsChanged();
}

// The children don't count, however far they reach: 100 by 40 gives -50, -20 to 50, 20. The two
// methods below are replaced as well because those of Group would walk the children.
Bounds Container::measure() const {
    return {-boxWidth / 2, -boxHeight / 2, boxWidth / 2, boxHeight / 2, false};
}

Bounds Container::measureThrough(const Matrix& matrix) const { return matrix.boxAround(measure()); }
Bounds Container::measureContent() const { return measureThrough(contentMatrix()); }

Group* stage() {
    // Never destroyed: when the program breaks off, what stands on it may use what is gone already.
    static auto* root = new Ref<Group>(make<Group>());
    return *root;
}

}  // namespace platform
