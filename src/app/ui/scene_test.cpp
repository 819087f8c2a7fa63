#include "app/ui/scene_test.h"

#include "app/lib/image.h"
#include "app/ui/status/loading.h"
#include "app/ui/status/logo.h"
#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "lib/system/language_helper.h"
#include "lib/ui/widget.h"

namespace app {
namespace screen = lib::screen;
using lib::ui::ButtonEvent;

void TestScene::onCreate() {
    lib::addFullScreenBackground(view(), lib::image("/scene/select/bg.jpg"));
    addTitle();
    addPlayButton();
    addMusicButton();
    timerMgr.setTimeout(100, [] {
        logo::destroy();
        loading::lower();
    });
}

void TestScene::onShow(Phase phase) {
    if (phase == Phase::will) sndMgr->startCommonBg(timerMgr);
}

void TestScene::addTitle() {
    bool isChinese = lib::getCurrentLanguage() == "zh_hans";
    auto title = image::newImageRect(lib::image(isChinese ? "/scene/home/title-cn.png" : "/scene/home/title-en.png"));
    title->setPosition(screen::CX, screen::T + title->height() / 2 + 200);
    view()->insert(title);
}

void TestScene::addPlayButton() {
    auto open = [this] {
        loading::raise(500, [this] { gotoScene(info); });
    };
    auto play = lib::widget::newEasyButton(lib::image("/scene/home/play.png"), "",
                                           [this](const ButtonEvent&) { sndMgr->tap(); },
                                           [open](const ButtonEvent&) { open(); });
    play->name = "play";
    play->setPosition(screen::CX, screen::CY + 300);
    view()->insert(play);
}

void TestScene::addMusicButton() {
    auto set = [this](bool isOn) {
        if (!isOn) sndMgr->stopCommonBg();
        lib::appConfig().musicState = isOn;
        if (isOn) sndMgr->startCommonBg(timerMgr);
    };
    auto music = lib::widget::newSwitchButton([this] { sndMgr->tap(); }, lib::image("/buttons/musicon.png"),
                                              lib::image("/buttons/musicoff.png"), [set] { set(false); },
                                              [set] { set(true); });
    music->name = "music";
    music->setPosition(screen::L + 110, screen::T + 110);
    view()->insert(music);
}

}  // namespace app
