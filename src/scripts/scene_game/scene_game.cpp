#include "scripts/scene_game/scene_game.h"

#include "app/lib/game_back_scene.h"
#include "app/lib/image.h"
#include "app/ui/status/game_pause.h"
#include "app/ui/status/loading.h"
#include "lib/assets.h"
#include "lib/collections/data_manager.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/ui/widget.h"

namespace scripts {

using platform::DisplayObject;
using platform::Ref;
namespace screen = lib::screen;

namespace {

std::string picture(const char* name) { return lib::image(std::string("/scene/game/") + name + ".png"); }

}  // namespace

void SceneGame::onCreate() {
    if (const auto* level = std::get_if<app::LevelToPlay>(&info.sceneData)) {
        gameInfo.dataPath = level->dataPath;
        gameInfo.levelInfo = level->levelInfo;
    }
    sndMgr->stopCommonBg();
    gameView = view()->add<platform::Group>();
    makeGame();
    makeDirections();
    makePauseButton();
    makeHorn();
    makeLights();
    beginGame();
}

void SceneGame::makeGame() {
    game = parts.newGame(*this, gameView, gameInfo);
    game->create();
}

void SceneGame::makeDirections() {
    auto make = [this](const char* resting, const char* pressed, int side) {
        auto touch = [this](platform::TouchEvent& event) {
            if (game) game->touch(event);
        };
        auto button = lib::ui::newPushButton(picture(resting), picture(pressed), {touch, touch, touch, touch}, view());
        const double width = button->contentWidth();
        button->setPosition(side < 0 ? screen::L + width : screen::R - width,
                            screen::CY + 2 * button->contentHeight());
        return button;
    };
    controlLeft = make("left", "left-press", -1);
    controlRight = make("right", "right-press", 1);
}

// It hangs above the screen until the arrow calls it, and goes back when a finger comes down anywhere else.
void SceneGame::makePauseButton() {
    auto onEvent = lib::ui::tapThen(tapSound(), [this] { pauseGame(); });
    auto button = lib::ui::newButton(
        {.defaultImage = picture("pauseButton"), .overScale = 0.95, .onEvent = onEvent}, view());
    const double width = button->defaultImage->width(), height = button->defaultImage->height();
    const platform::Point shown{screen::L + 0.35 * width, screen::T + 0.35 * height};
    const platform::Point hidden{shown.x, screen::T - 0.6 * height};
    pauseY = shown.y;
    homeTrigger = app::addLeftTopHiddenTrigger(transMgr, {view(), button, shown, hidden, [this] { sndMgr->tap(); }});
    auto range = view()->add<platform::Rect>(shown.x, shown.y, width, height);
    range->setVisible(false);
    leftTopDetector =
        app::addScreenHiddenDetect({range.get(), homeTrigger->trigger()}, [this] { homeTrigger->hide(); });
    homeTrigger->hideNow();
}

void SceneGame::makeHorn() {
    auto honk = [this] {
        game->sndMgr().horn([button = platform::Weak<lib::ui::SwitchButton>(horn)] {
            if (button) button->switchBack();
        });
    };
    horn = lib::widget::newSwitchButton(nullptr, picture("horn-off"), picture("horn-on"), honk, nullptr);
    view()->insert(horn);
    horn->setPosition(screen::R - 0.35 * horn->button(0)->contentWidth(), screen::CY);
}

void SceneGame::makeLights() {
    auto switchOff = [this] {
        switchLights(false);
        alarmBttn->switchBack();
    };
    alarmBttn = lib::widget::newSwitchButton([this] { sndMgr->tap(); }, picture("light-off"), picture("light-on"),
                                             [this] { switchLights(true); }, switchOff);
    view()->insert(alarmBttn);
    alarmBttn->setPosition(horn->x(), pauseY);
}

void SceneGame::switchLights(bool isOn) {
    if (game) game->sndMgr().light(game->car().getAllAttachments(), isOn);
}

void SceneGame::beginGame() {
    controlLeft->setVisible(true);
    controlRight->setVisible(true);
    alarmBttn->setVisible(game->car().checkHasAlarm());
    switchLights(false);
    game->start();
    opening = timerMgr.setTimeout(500, [this] {
        app::loading::destroy([started = platform::Weak<CarGame>(game)] {
            if (started) started->startTracking();
        });
    });
}

// ---- What can happen ----

CarGameChoices SceneGame::choices() {
    return {[this] { back(); }, [this] { restart(); }, [this](const platform::Json& level) { levelSelect(level); }};
}

void SceneGame::pauseGame() {
    if (!game) return;
    if (game->isCarControllable()) game->car().setPower(false);
    game->sndMgr().carMoveStop();
    platform::touches().setFocus(nullptr);
    game->pause();
    auto resume = [this] {
        if (game) game->resume();
    };
    const CarGameChoices next = choices();
    auto popup = app::game_pause::create(*this, view(), {resume, next.onBack, next.onRestart, next.onLevel});
    popup->popup({.time = 600, .easing = platform::ease::outElastic});
}

// Of one visit: the screen may be left meanwhile, and even be opened again.
void SceneGame::behindCurtain(std::function<void()> change, Ref<platform::Group> picture) {
    if (app::loading::isUp()) return;
    timerMgr.clearTimer(opening);  // it would lower this curtain
    auto unlessLeft = [visit = gameView, change = std::move(change)] {
        if (!visit->isRemoved()) change();
    };
    app::loading::start(500, std::move(unlessLeft), std::move(picture));
}

void SceneGame::back() {
    behindCurtain([this] {
        lib::cancelAllTouchEvent(view());
        clear();
        const bool isFromGallery = app::getGameBackScene() == "gallery";
        app::gotoScene(isFromGallery ? app::scene_info::gallery(info.pageNo) : app::scene_info::home());
    });
}

void SceneGame::restart(const platform::Json& levelInfo) {
    alarmBttn->switchBack();
    if (!levelInfo.is_null()) gameInfo.levelInfo = levelInfo;
    auto beginAnew = [this] {
        clear();
        timerMgr.setTimeout(200, [this] {
            makeGame();
            beginGame();
        });
    };
    behindCurtain(beginAnew, app::createGotoGameLoadingView());
}

int SceneGame::starsFor(double seconds) { return seconds < 65 ? 3 : seconds < 80 ? 2 : seconds < 100 ? 1 : 0; }

void SceneGame::finish() {
    if (!game) return;
    game->pause();
    game->sndMgr().stopBg();
    for (int i = 0; i < view()->numChildren(); ++i) {
        platform::Body* body = view()->child(i)->body();
        if (!body) continue;
        body->setSensor(true);
        body->setGravityScale(0);
        body->setType(platform::BodyType::fixed);
    }
    platform::Json creation = lib::Data::loadJson(gameInfo.dataPath + "data.json", platform::Folder::documents)
                                  .value_or(platform::Json::object());
    if (creation.is_object()) creation["baseDir"] = gameInfo.dataPath;
    auto popup = parts.newFinishPopup(*this, creation, starsFor(game->getTimeConsuming()), choices());
    view()->insert(popup);
    popup->moveIn(screen::CX, screen::T - popup->contentHeight() / 2, 1000);
}

void SceneGame::clear() {
    if (Ref<CarGame> old = std::exchange(game, nullptr)) old->exit();
}

void SceneGame::onDestroy() {
    clear();
    if (leftTopDetector) leftTopDetector->removeSelf();
    leftTopDetector = nullptr;
    homeTrigger = nullptr;
    horn = nullptr;
    lib::removeAllChildren(view());
    app::image::clearCachedTexture();
}

}  // namespace scripts
