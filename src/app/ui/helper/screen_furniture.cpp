#include "app/ui/helper/screen_furniture.h"

#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/scene_game/backgrounds/bg_with_grid.h"
#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"

namespace app::furniture {

namespace screen = lib::screen;
using platform::Color;

double margin() { return lib::appConfig().blankSpace; }

std::string backgroundPicture() { return lib::image("/scene/select/bg.jpg"); }

void addBackground(platform::Group* view) {
    auto picture = lib::addFullScreenBackground(view, backgroundPicture());
    // What stands at its lower edge does so on wide screens, too.
    if (picture) picture->setPosition(picture->x(), screen::B - picture->height() * picture->yScale() / 2);
    backgrounds::addGrid(view)->name = "grid";
}

platform::Ref<platform::Group> addSheet(platform::Group* parent, const platform::Bounds& place) {
    constexpr double corner = 42, edge = 7, shadowDown = 9;
    auto sheet = parent->add<platform::Group>();
    auto layer = [&](double down, double wider, const char* color) {
        auto rect = sheet->add<platform::Rect>(0, down, place.width() + 2 * wider, place.height() + 2 * wider);
        rect->cornerRadius = corner + wider;
        rect->setFillColor(Color::fromHex(color));
    };
    for (double wider : {12.0, 9.0, 6.0, 3.0, 0.0}) layer(shadowDown, wider, "#0b2a6618");
    layer(edge, 0, "#c9c9d2");
    layer(0, 0, "#fffaf0");
    sheet->setPosition(place.centre());
    return sheet;
}

platform::Ref<lib::ui::ImageButton> addButton(MyScene& scene, platform::Group* parent, platform::Point at,
                                              const ButtonOptions& options) {
    lib::ui::ButtonOptions button;
    button.defaultImage = lib::image(options.image);
    button.overScale = options.overScale;
    button.type = lib::ui::ButtonType::ruvoButton;
    button.virtualTouchRange = {options.touchSize, options.touchSize};
    button.x = at.x;
    button.y = at.y;
    auto made = lib::ui::newButton(button, parent);
    auto popUp = [&scene, made = made.get(), act = options.onRelease, pop = options.popScale] {
        releaseAnimate(scene.transMgr, made, act, pop);
    };
    made->onEvent = lib::ui::tapThen(scene.tapSound(), options.popScale > 0 ? popUp : options.onRelease);
    made->name = options.name;
    return made;
}

platform::Ref<lib::ui::ImageButton> addButton(MyScene& scene, platform::Group* parent, Corner corner,
                                              const ButtonOptions& options) {
    auto button = addButton(scene, parent, platform::Point{}, options);
    double reach = margin() + button->defaultImage->width() / 2;
    double x = corner == Corner::topLeft ? screen::L + reach : screen::R - reach;
    button->setPosition(x, screen::T + margin() + button->defaultImage->height() / 2);
    return button;
}

platform::Ref<platform::Rect> fittingPicture(const std::string& path, platform::Folder folder, double width,
                                             double height) {
    auto picture = platform::newImage(path, folder);
    if (!picture) return nullptr;
    double scale = std::min({1.0, width / picture->width(), height / picture->height()});
    picture->setScale(scale, scale);
    return picture;
}

}  // namespace app::furniture
