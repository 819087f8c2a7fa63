#include "lib/ui/component/base_button.h"

namespace lib {

using platform::Bounds;
using platform::DisplayObject;
using platform::Point;

void BaseButton::setPressed(bool value) {
    DisplayObject* object = target();
    if (pressed == value || !object) return;
    pressed = value;
    if (value) appliedScale = overScale;
    double factor = value ? appliedScale : 1 / appliedScale;
    if (!object->isRemoved()) object->scale(factor, factor);
    onViewChange(value);
}

bool BaseButton::isInHitBox(const platform::TouchEvent& event) const {
    Bounds box = target()->contentBounds();
    Point finger{event.x, event.y};
    if (region) return Bounds::around(box.centre(), region->width, region->height).contains(finger);
    Point origin = target()->localToContent({});
    return box.contains(pressed ? origin + (finger - origin) * appliedScale : finger);
}

void BaseButton::cancelConflicting() {
    for (const auto& [id, button] : std::map(held)) {
        platform::Ref<BaseButton> other(button.get());
        if (other && !Filter::check(filter, other->filter)) continue;
        held.erase(id);
        if (other) other->onConflict();
    }
}

}  // namespace lib
