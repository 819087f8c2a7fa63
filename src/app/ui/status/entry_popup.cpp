#include "app/ui/status/entry_popup.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/screen_furniture.h"
#include "lib/assets.h"
#include "lib/ui/component/ruvo_button.h"

namespace app {

EntryPopup::EntryPopup(MyScene& scene, const Options& options)
    : Popup({.transMgr = &scene.transMgr, .dimming = options.dimming}), scene(scene) {
    name = "entry popup";
    auto base = image::newImageRect(lib::image(options.folder + "/base.png"));
    base->setWidth(base->width() - options.narrower);
    selectGroup->insert(base);

    addRow(options.choices, base->width(), 0);
    constexpr double wider = 200, below = 140;
    for (const auto& button : addRow(options.makersChoices, base->width() + wider, base->height() / 2 + below))
        button->defaultImage->setFillColor({0.75f, 0, 0, 1});
    addClose(options, base);
}

std::vector<platform::Ref<lib::ui::ImageButton>> EntryPopup::addRow(const std::vector<Choice>& choices, double width,
                                                                    double y) {
    auto widthOf = [](const Choice& choice) { return image::getImageInfo(lib::image(choice.image))->x; };
    double taken = 0;
    for (const Choice& choice : choices) taken += widthOf(choice);
    double gap = (width - taken) / (choices.size() + 1), x = -width / 2;
    std::vector<platform::Ref<lib::ui::ImageButton>> row;
    for (const Choice& choice : choices) {
        row.push_back(addChoice(choice, {x + gap + widthOf(choice) / 2, y}));
        x += gap + widthOf(choice);
    }
    return row;
}

platform::Ref<lib::ui::ImageButton> EntryPopup::addChoice(const Choice& choice, platform::Point at) {
    auto act = [this, choose = choice.onChoose] {
        platform::Ref<EntryPopup> kept(this);
        removeSelf();
        if (choose) choose();
    };
    auto button = furniture::addButton(scene, selectGroup, at, {choice.name, choice.image, 0.98, 1.2, act});
    if (choice.isEnabled) return button;
    button->setAlpha(0.4);
    lib::Component::disable<lib::RuvoButton>(button);
    return button;
}

void EntryPopup::addClose(const Options& options, const platform::DisplayObject* base) {
    auto cancel = [this, onCancel = options.onCancel] { close(onCancel); };
    furniture::addButton(scene, selectGroup, {0.475 * base->width(), -0.44 * base->height()},
                         {"close", options.folder + "/close.png", 0.95, 0, cancel});
}

}  // namespace app
