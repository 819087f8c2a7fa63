#include "app/lib/spare/blackbox.h"

#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"

namespace app::blackbox {

using platform::Field;
using platform::Point;

namespace {

// Objects end their own transitions when they go, so no leg begins without one.
void swing(DisplayObject* object, Field field, double time, double first, double second, std::optional<int> cycles,
           std::function<void()> onComplete) {
    if (cycles && *cycles <= 0) return;
    auto back = [=] {
        std::function<void()> next = onComplete;
        if (cycles != 1) {
            const auto left = cycles ? std::optional(*cycles - 1) : cycles;
            next = [=] { swing(object, field, time, first, second, left, onComplete); };
        }
        platform::transitionTo(object, {{field, second}}, {.time = time, .onComplete = next});
    };
    platform::transitionTo(object, {{field, first}}, {.time = time, .onComplete = back});
}

void flip(DisplayObject* object, Field field, double edge, double scale, double time, std::function<void()> onComplete) {
    const int side = lib::sign(object->field(field));
    platform::transitionTo(object, {{field, edge * side}}, {.time = time, .onComplete = [=] {
                               object->setField(field, -edge * side);
                               platform::transitionTo(object, {{field, -scale * side}},
                                                      {.time = time, .onComplete = onComplete});
                           }});
}

}  // namespace

void animationUpAndDown(DisplayObject* object, double time, double y1, double y2, std::optional<int> cycles,
                        std::function<void()> onComplete) {
    swing(object, Field::y, time, y1, y2, cycles, std::move(onComplete));
}

void animationLeftAndRight(DisplayObject* object, double time, double x1, double x2, std::optional<int> cycles,
                           std::function<void()> onComplete) {
    swing(object, Field::x, time, x1, x2, cycles, std::move(onComplete));
}

void animationRepeatTo(DisplayObject* object, double time, Point to, Point reset) {
    auto again = [=] {
        object->setPosition(reset);
        animationRepeatTo(object, time, to, reset);
    };
    platform::transitionTo(object, {{Field::x, to.x}, {Field::y, to.y}}, {.time = time, .onComplete = again});
}

void groupTransitionTo(DisplayObject* object, const CentreMove& to, platform::TransitionOptions options) {
    const Point centre = lib::getWorldPosition(object), offset = centre - lib::getWorldOrigin(object);
    // How far the middle moves away from the origin as the object grows.
    auto growth = [](double offset, double now, std::optional<double> then) {
        return then && now != 0 ? offset * (std::abs(*then / now) - 1) : 0;
    };
    const Point target{to.x.value_or(centre.x) - growth(offset.x, object->xScale(), to.xScale),
                       to.y.value_or(centre.y) - growth(offset.y, object->yScale(), to.yScale)};
    const platform::Group* parent = object->parent();
    const Point step = parent ? parent->contentToLocal(target) - parent->contentToLocal(centre) : target - centre;
    std::vector<platform::FieldTarget> targets;
    if (to.x) targets.push_back({Field::x, object->x() + step.x});
    if (to.y) targets.push_back({Field::y, object->y() + step.y});
    if (to.xScale) targets.push_back({Field::xScale, *to.xScale});
    if (to.yScale) targets.push_back({Field::yScale, *to.yScale});
    platform::transitionTo(object, std::move(targets), std::move(options));
}

void animationFlipX(DisplayObject* object, double scale, double time, std::function<void()> onComplete) {
    flip(object, Field::xScale, 0.0001, scale, time, std::move(onComplete));
}

void animationFlipY(DisplayObject* object, double scale, double time, std::function<void()> onComplete) {
    flip(object, Field::yScale, 0.001, scale, time, std::move(onComplete));
}

}  // namespace app::blackbox
