#include "lib/graphics/magnet.h"

#include <stdexcept>

#include "lib/screen.h"
#include "platform/display/scene.h"

namespace lib::magnet {
using platform::Bounds;

namespace {

bool isScreen(const platform::Group* group) {
    const platform::Scene* scene = platform::scenes().current();
    return !group || group == platform::stage() || (scene && group == scene->view());
}

// What the object is aligned to, in the coordinates of its parent.
Bounds frameOf(const DisplayObject* object, const DisplayObject* reference) {
    const platform::Group* parent = object->parent();
    if (!reference && isScreen(parent)) return screen::SCREEN_BOUNDS;
    if (!reference || reference == parent) return parent->localBounds();
    const platform::Matrix toParent = parent ? parent->contentMatrix().inverse() : platform::Matrix();
    return (toParent * reference->contentMatrix()).boxAround(reference->localBounds());
}

double step(Side side, double margin, double low, double high, double ownLow, double ownHigh) {
    switch (side) {
        case Side::none: break;
        case Side::start: return low + margin - ownLow;
        case Side::middle: return (low + high) / 2 + margin - (ownLow + ownHigh) / 2;
        case Side::end: return high - margin - ownHigh;
    }
    return 0;
}

constexpr struct {
    const char* name;
    Place place;
    bool isDownFirst;  // whose margin the first one is
} places[] = {{"top", {Side::none, Side::start}, true},
              {"right", {Side::end, Side::none}, false},
              {"bottom", {Side::none, Side::end}, true},
              {"left", {Side::start, Side::none}, false},
              {"center", {Side::middle, Side::middle}, false},
              {"topLeft", {Side::start, Side::start}, true},
              {"topRight", {Side::end, Side::start}, true},
              {"bottomLeft", {Side::start, Side::end}, true},
              {"bottomRight", {Side::end, Side::end}, true},
              {"topCenter", {Side::middle, Side::start}, true},
              {"centerRight", {Side::end, Side::middle}, true},
              {"bottomCenter", {Side::middle, Side::end}, true},
              {"centerLeft", {Side::start, Side::middle}, true}};

}  // namespace

void align(DisplayObject* object, Place place, platform::Point margins, const DisplayObject* reference) {
    const Bounds frame = frameOf(object, reference), own = object->localMatrix().boxAround(object->localBounds());
    object->setPosition(object->x() + step(place.across, margins.x, frame.xMin, frame.xMax, own.xMin, own.xMax),
                        object->y() + step(place.down, margins.y, frame.yMin, frame.yMax, own.yMin, own.yMax));
}

void alignTo(const std::string& name, DisplayObject* object, double first, double second,
             const DisplayObject* reference) {
    for (const auto& each : places) {
        if (name != each.name) continue;
        const platform::Point margins = each.isDownFirst ? platform::Point{second, first} : platform::Point{first, second};
        return align(object, each.place, margins, reference);
    }
    throw std::invalid_argument("nothing is aligned to " + name);
}

void snapToParent(DisplayObject* object, double top, double right, double bottom, double left,
                  const DisplayObject* reference) {
    const Bounds frame = frameOf(object, reference);
    object->setSize(frame.width() - left - right, frame.height() - top - bottom);
    const Bounds own = object->localMatrix().boxAround(object->localBounds());
    object->setPosition(object->x() + frame.xMin + left - own.xMin, object->y() + frame.yMin + top - own.yMin);
}

double getPercentX(double percent) { return screen::RW * percent / 100; }
double getPercentY(double percent) { return screen::RH * percent / 100; }

}  // namespace lib::magnet
