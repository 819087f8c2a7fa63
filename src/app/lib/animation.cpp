#include "app/lib/animation.h"

#include <cmath>
#include <unordered_map>

#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/transition_manager.h"

namespace app {

using platform::DisplayObject;
using platform::Field;
using platform::Point;
namespace screen = lib::screen;

namespace {

void move(DisplayObject* object, lib::TransitionManager* manager, std::vector<platform::FieldTarget> targets,
          platform::TransitionOptions options) {
    if (manager) manager->add(object, std::move(targets), std::move(options));
    else platform::transitionTo(object, std::move(targets), std::move(options));
}

struct Pulse {
    platform::Weak<platform::DisplayObject> object;
    lib::TransitionManager* manager;
    double time, xScale, yScale;
};

void pulseTo(const Pulse& pulse, double delta) {
    platform::DisplayObject* object = pulse.object.get();
    if (!object || object->isRemoved()) return;
    std::vector<platform::FieldTarget> targets{{Field::xScale, pulse.xScale + delta},
                                               {Field::yScale, pulse.yScale + delta}};
    platform::TransitionOptions options{
        .time = pulse.time, .easing = platform::ease::inOutSine, .onComplete = [=] { pulseTo(pulse, -delta); }};
    move(object, pulse.manager, targets, options);
}

struct Blinking {
    platform::Weak<DisplayObject> object;
    lib::TransitionManager* manager;
    double time;
    int steps;  // that are left; below 0 = endless
};

void blinkTo(Blinking blinking, double alpha) {
    DisplayObject* object = blinking.object.get();
    if (!object || object->isRemoved() || blinking.steps == 0) return;
    if (blinking.steps > 0) --blinking.steps;
    const double delay = alpha == 1 ? 200 : 500;
    move(object, blinking.manager, {{Field::alpha, alpha}},
         {.time = blinking.time, .delay = delay, .onComplete = [=] { blinkTo(blinking, 1 - alpha); }});
}

// Where things stood before they left.
struct Record {
    platform::Weak<DisplayObject> object;
    Point place;
};
std::unordered_map<const DisplayObject*, Record>& records() {
    static std::unordered_map<const DisplayObject*, Record> all;
    return all;
}

const Record* recordOf(const DisplayObject* object) {
    auto found = records().find(object);
    return found != records().end() && found->second.object ? &found->second : nullptr;
}

bool leave(DisplayObject* object, Point way, double time, std::function<void()> onComplete = {}) {
    const Point to = object->position() + way;
    return lib::objectTransOut(object, {{{Field::x, to.x}, {Field::y, to.y}}, nullptr,
                                        {.time = time, .onComplete = std::move(onComplete)}});
}

void remember(DisplayObject* object, Point place) {
    std::erase_if(records(), [](const auto& each) { return !each.second.object; });
    records()[object] = {object, place};
}

}  // namespace

void breath(platform::DisplayObject* object, double time, double delta, lib::TransitionManager* manager) {
    pulseTo({object, manager, time, object->xScale(), object->yScale()}, delta);
}

void blink(DisplayObject* object, double time, int times, lib::TransitionManager* manager) {
    blinkTo({object, manager, time, times < 0 ? -1 : 2 * times}, 1);
}

void moveOut(const Objects& objects) {
    const Point ways[] = {{0, -screen::RH}, {0, screen::RH}, {-screen::RW, 0}, {screen::RW, 0}};
    for (std::size_t i = 0; i < objects.size(); ++i) {
        const Point before = objects[i]->position(), way = ways[i % 4];
        if (!leave(objects[i], way, 0)) continue;
        objects[i]->setPosition(before + way);
        remember(objects[i], before);
    }
}

void moveIn(const Objects& objects) { moveInComplex(objects, 300); }

void moveOutComplex(Point centre, const Objects& objects, double time, std::function<void()> onComplete) {
    for (const auto& object : objects) {
        const Point before = object->position(), from = lib::getWorldOrigin(object) - centre;
        const double angle = std::atan2(from.y, from.x);
        const bool hasLeft = leave(object, Point{std::cos(angle), std::sin(angle)} * screen::RW, time,
                                   object == objects.front() ? onComplete : nullptr);
        if (hasLeft && !recordOf(object)) remember(object, before);
    }
}

void moveInComplex(const Objects& objects, double time, std::function<void()> onComplete) {
    for (const auto& object : objects) {
        const Record* record = recordOf(object);
        if (!record) continue;
        lib::objectTransIn(object, {{{Field::x, record->place.x}, {Field::y, record->place.y}}, nullptr,
                                    {.time = time, .onComplete = object == objects.front() ? onComplete : nullptr}});
    }
}

}  // namespace app
