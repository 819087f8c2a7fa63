#include "app/ui/scene_build/scripts/marbles/boundary.h"

#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/scripts/level_objects.h"
#include "lib/screen.h"

namespace app::parts {

using platform::Effect;
using platform::Point;

void Boundary::initialize(const PartRecord& info, const PartOptions& given) {
    Base::initialize(info, given);
    surface = &need<platform::Shape>(sprite("region"), "region");
    body = surface;
    region = Base::getWH();
    resizeAxis.limitMaxWidth = 20 * lib::screen::RW;
    resizeAxis.limitMaxHeight = 20 * lib::screen::RH;
}

void Boundary::onCourseMode() {
    constexpr double screens = 10;  // that the mask covers in each direction
    surface->setScale(screens * lib::screen::RW / surface->width(), screens * lib::screen::RH / surface->height());
    surface->setFillColor(platform::Color::fromHex(config::regionMaskColor));
    surface->fill().setEffect("region_mask");
    tiling = image::Tiling{1, 1, 3, {1, 1}, "region_mask"};
    setOutlineColor(platform::Color::fromHex(config::regionMaskOutlineColor));
    calcViewWH();
}

void Boundary::calcViewWH() {
    Effect* effect = surface->fill().effect();
    if (!effect) return;
    const Point size = surfaceSize(), clear = getContentWH();
    image::setShapeSize(*effect, size, {1, 1});
    effect->set("region", {clear.x, clear.y});
    effect->set("outlineWidth", tiling->width);
}

void Boundary::onLauncherMode() { setVisible(false); }

void Boundary::start(IMachine& machine) {
    Base::start(machine);
    setVisible(false);
}

}  // namespace app::parts
