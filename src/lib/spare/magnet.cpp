/*
 * Aligns display objects by moving them, not by changing their anchors. The frame to align to and
 * the object's own box are both brought into the coordinates of the object's parent, and the
 * distance between the wanted edges is then added to its position. Places found by name take the
 * same path as those called directly.
 */
#include "lib/spare/magnet.h"

#include <stdexcept>

#include "lib/screen.h"
#include "platform/display/scene.h"

namespace lib::magnet {
using platform::Bounds;

namespace {

// An object without a parent counts as lying on the screen, too, so frameOf can use the parent
// freely once this has said no.
bool isScreen(const platform::Group* group) {
    const platform::Scene* scene = platform::scenes().current();
    return !group || group == platform::stage() || (scene && group == scene->view());
}

// What the object is aligned to, in the coordinates of its parent.
Bounds frameOf(const DisplayObject* object, const DisplayObject* reference) {
    const platform::Group* parent = object->parent();
    if (!reference && isScreen(parent)) return screen::SCREEN_BOUNDS;
    if (!reference || reference == parent) return parent->localBounds();
    // Out of the reference into content coordinates, then into the parent's. Without a parent,
    // content coordinates serve as they are.
    const platform::Matrix toParent = parent ? parent->contentMatrix().inverse() : platform::Matrix();
    return (toParent * reference->contentMatrix()).boxAround(reference->localBounds());
}

// Answers how far to move along one axis, not where to. For the end side with a margin of 20, a
// frame up to 1000 and an object up to 300, that is 1000 - 20 - 300 = 680. Side::none gives 0 and
// leaves the axis alone.
double step(Side side, double margin, double low, double high, double ownLow, double ownHigh) {
    switch (side) {
        case Side::none: break;
        case Side::start: return low + margin - ownLow;
        case Side::middle: return (low + high) / 2 + margin - (ownLow + ownHigh) / 2;
        case Side::end: return high - margin - ownHigh;
    }
    return 0;
}

constexpr std::pair<const char*, const Place&> places[] = {
    {"top", top}, {"bottom", bottom}, {"left", left}, {"right", right}, {"center", center},
    {"topLeft", topLeft}, {"topRight", topRight}, {"bottomLeft", bottomLeft}, {"bottomRight", bottomRight},
    {"topCenter", topCenter}, {"bottomCenter", bottomCenter}, {"centerLeft", centerLeft}, {"centerRight", centerRight}};

}  // namespace

void Place::operator()(DisplayObject* object, double first, double second, const DisplayObject* reference) const {
    // topRight(button, 20, 30) tells the vertical edge first: 20 from the top, 30 from the right.
    const double aside = isDownFirst ? second : first, below = isDownFirst ? first : second;
    const Bounds frame = frameOf(object, reference), own = object->localMatrix().boxAround(object->localBounds());
    object->setPosition(object->x() + step(across, aside, frame.xMin, frame.xMax, own.xMin, own.xMax),
                        object->y() + step(down, below, frame.yMin, frame.yMax, own.yMin, own.yMax));
}

void alignTo(const std::string& name, DisplayObject* object, double first, double second,
             const DisplayObject* reference) {
    // The name must match exactly, capitals included.
    for (const auto& [known, place] : places)
        if (name == known) return place(object, first, second, reference);
    throw std::invalid_argument("nothing is aligned to " + name);
}

void snapToParent(DisplayObject* object, double top, double right, double bottom, double left,
                  const DisplayObject* reference) {
    const Bounds frame = frameOf(object, reference);
    object->setSize(frame.width() - left - right, frame.height() - top - bottom);
    // Measured only after the resize, which can move the edges about the anchor.
    const Bounds own = object->localMatrix().boxAround(object->localBounds());
    object->setPosition(object->x() + frame.xMin + left - own.xMin, object->y() + frame.yMin + top - own.yMin);
}

double getPercentX(double percent) { return screen::RW * percent / 100; }
double getPercentY(double percent) { return screen::RH * percent / 100; }

}  // namespace lib::magnet
