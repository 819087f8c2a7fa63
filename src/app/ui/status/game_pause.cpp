#include "app/ui/status/game_pause.h"

#include "app/lib/game_back_scene.h"
#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/psd_ui_manager.h"
#include "lib/screen.h"

namespace app::game_pause {

namespace screen = lib::screen;
using platform::TouchEvent;

namespace {

// The pause popup keeps its layout as long as it lives.
struct PausePopup : lib::Popup {
    explicit PausePopup(MyScene& scene) : Popup({.transMgr = &scene.transMgr}), uiMgr(selectGroup, "play_pause") {}
    PsdUiManager uiMgr;
};

void openLevels(MyScene& scene, PausePopup* popup, const std::function<void(const platform::Json&)>& onLevel) {
    auto levels = level_select::create(scene, popup);
    levels->listen<level_select::LevelSelect>(popup, [popup, onLevel](level_select::LevelSelect& chosen) {
        platform::Ref<PausePopup> kept(popup);
        levelConfig().currentLevel = chosen.levelIndex;
        popup->removeSelf();
        if (onLevel) onLevel(chosen.levelInfo);
    });
    double above = screen::T - 0.6 * levels->selectGroup->height();
    levels->controller.moveIn({.x = screen::CX, .y = above, .time = 500, .easing = platform::ease::outExpo});
}

}  // namespace

platform::Ref<lib::Popup> create(MyScene& scene, platform::Group* parent, Callbacks callbacks) {
    auto popup = parent->add<PausePopup>(scene);
    popup->name = "pause";
    PsdUiManager& ui = popup->uiMgr;
    platform::DisplayObject* base = ui.getChild({"base"});
    ui.getChild({"close"})->setX(base->x() + base->width() / 2);
    const bool isFromGallery = getGameBackScene() == "gallery";
    ui.getChild({"home"})->setVisible(!isFromGallery);
    ui.getChild({"back"})->setVisible(isFromGallery);

    auto tap = [&scene](TouchEvent&) { scene.sndMgr->tap(); };
    auto none = [](TouchEvent&) {};
    auto remove = [popup = popup.get()](const std::function<void()>& then) {
        platform::Ref<PausePopup> kept(popup);
        popup->removeSelf();
        if (then) then();
    };
    for (const char* name : {"close", "play"})
        ui.registerButton({name}, tap, [popup = popup.get(), callbacks](TouchEvent&) {
            popup->close(callbacks.onResume);
        });
    auto afterPop = [&](const char* name, PsdUiManager::Handler press, std::function<void()> act) {
        platform::DisplayObject* button = ui.getChild({name});
        ui.registerButton({name}, press,
                          [&scene, button, act](TouchEvent&) { releaseAnimate(scene.transMgr, button, act); });
    };
    for (const char* name : {"home", "back"}) afterPop(name, tap, [remove, callbacks] { remove(callbacks.onExit); });
    afterPop("replay", none, [remove, callbacks] { remove(callbacks.onReplay); });
    afterPop("select", none,
             [&scene, popup = popup.get(), callbacks] { openLevels(scene, popup, callbacks.onLevel); });
    return popup;
}

}  // namespace app::game_pause
