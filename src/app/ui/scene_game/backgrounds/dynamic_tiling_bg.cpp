#include "app/ui/scene_game/backgrounds/dynamic_tiling_bg.h"

#include "app/lib/image.h"

namespace app::backgrounds {

DynamicTilingBg::DynamicTilingBg(platform::Rect* target, const platform::Json& look) : target(target) {
    constexpr double thousandth = 0.001, radians = 3.14159265358979 / 180;
    image::repeatFillShape(target, "dynamic_tilling", look.at("texture"));
    const platform::Json& speeds = look.at("transform");
    transform = {speeds.value("x", 0.0) * thousandth, speeds.value("y", 0.0) * thousandth,
                 speeds.value("rotation", 0.0) / 60 * radians};
}

void DynamicTilingBg::enterFrame() {
    localTransform.x += transform.x;
    localTransform.y += transform.y;
    localTransform.rotation += transform.rotation;
    if (platform::Effect* effect = target->fill().effect())
        effect->set("transform", {localTransform.x, localTransform.y, localTransform.rotation});
}

}  // namespace app::backgrounds
