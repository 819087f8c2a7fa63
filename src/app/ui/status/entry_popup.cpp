#include "app/ui/status/entry_popup.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/screen_furniture.h"
#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"
#include "lib/ui/component/ruvo_button.h"

namespace app {

namespace screen = lib::screen;

EntryPopup::EntryPopup(MyScene& scene, const Options& options)
    : scene(scene),
      selectGroup(platform::make<platform::Group>()),
      controller(scene.transMgr, this, selectGroup.get()) {
    name = "entry popup";
    auto veil = add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
    veil->setFillColor({0.2f, 0.2f, 0.2f, static_cast<float>(options.dimming)});
    lib::addTouchBlocker(veil);
    lib::addTapBlocker(veil);
    insert(selectGroup);
    selectGroup->setPosition(screen::CX, screen::CY);
    controller.transforms.x = screen::CX;
    controller.transforms.y = screen::CY;

    auto base = image::newImageRect(lib::image(options.folder + "/base.png"));
    base->setWidth(base->width() - options.narrower);
    selectGroup->insert(base);

    // The gaps between the edges and the buttons are all the same.
    double taken = 0;
    for (const Choice& choice : options.choices) taken += image::getImageInfo(lib::image(choice.image))->x;
    double gap = (base->width() - taken) / (options.choices.size() + 1), x = -base->width() / 2;
    for (const Choice& choice : options.choices) {
        double width = image::getImageInfo(lib::image(choice.image))->x;
        addChoice(choice, {x + gap + width / 2, 0});
        x += gap + width;
    }
    addClose(options, base);
}

void EntryPopup::addChoice(const Choice& choice, platform::Point at) {
    auto act = [this, choose = choice.onChoose] {
        platform::Ref<EntryPopup> kept(this);
        removeSelf();
        if (choose) choose();
    };
    auto button = furniture::addButton(scene, selectGroup, at, {choice.name, choice.image, 0.98, 1.2, act});
    if (choice.isEnabled) return;
    button->setAlpha(0.4);
    lib::Component::disable<lib::RuvoButton>(button);
}

void EntryPopup::addClose(const Options& options, const platform::DisplayObject* base) {
    auto close = [this, onCancel = options.onCancel] {
        controller.onClose([this, onCancel] {
            platform::Ref<EntryPopup> kept(this);
            removeSelf();
            if (onCancel) onCancel();
        });
    };
    furniture::addButton(scene, selectGroup, {0.475 * base->width(), -0.44 * base->height()},
                         {"close", options.folder + "/close.png", 0.95, 0, close});
}

}  // namespace app
