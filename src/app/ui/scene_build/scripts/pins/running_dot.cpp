#include "app/ui/scene_build/scripts/pins/running_dot.h"

#include "app/lib/image.h"

namespace app::parts {

namespace {

constexpr double dotSize = 16;
constexpr double dotMargin = 2;  // that its effect leaves around it

}  // namespace

void RunningDot::show(platform::Shape& picture, double outline) {
    restore();
    shape = &picture;
    editingLook = Look{shape->fill(), shape->xScale(), shape->yScale()};
    const double size = dotSize + 2 * dotMargin;
    shape->setScale(size / shape->width(), size / shape->height());
    shape->fill().setColor({1, 1, 1, 1});
    if (auto* effect = shape->fill().setEffect("sd_circle")) {
        image::setShapeSize(*effect, {size, size}, {1, 1});
        effect->set("outlineWidth", outline);
    }
    paint({1, 1, 1, 1}, platform::Color{1, 1, 1, 1});
}

void RunningDot::paint(platform::Color color, const std::optional<platform::Color>& outline) {
    if (!editingLook) return;
    shape->fill().color = color;
    auto* effect = shape->fill().effect();
    if (!effect || !outline) return;
    // The effect fades the ring as much as what it surrounds, which is nearly clear. The ring is what one sees of a
    // pin.
    const float fading = std::max(color.a, 0.01f);
    effect->set("outlineColor", {outline->r / fading, outline->g / fading, outline->b / fading, outline->a / fading});
}

void RunningDot::restore() {
    if (!editingLook) return;
    shape->fill() = editingLook->fill;
    shape->setScale(editingLook->xScale, editingLook->yScale);
    editingLook.reset();
}

}  // namespace app::parts
