#pragma once

#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "lib/ui/ui.h"
#include "scripts/scene_game/car_game.h"

namespace scripts {

// The screen of the car game, opened with scene_info::game: two buttons to drive, a horn, lights, a hidden button to
// pause. At the end it counts the stars.
class SceneGame : public app::MyScene {
public:
    SceneGame(CarGameParts parts, CarGameInfo info) : parts(std::move(parts)), gameInfo(std::move(info)) {}

    void pauseGame();
    void back();
    void restart(const platform::Json& levelInfo = nullptr);  // nothing = the same level
    void levelSelect(const platform::Json& levelInfo) { restart(levelInfo); }
    void fail() {}
    void finish();
    void clear();

    static int starsFor(double seconds);

protected:
    void onCreate() override;
    void onDestroy() override;

private:
    void makeGame();
    void makeDirections();
    void makePauseButton();
    void makeHorn();
    void makeLights();
    void beginGame();
    void switchLights(bool isOn);
    void behindCurtain(std::function<void()> change, platform::Ref<platform::Group> picture = nullptr);
    CarGameChoices choices();

    CarGameParts parts;
    CarGameInfo gameInfo;
    platform::Ref<platform::Group> gameView;
    platform::Ref<CarGame> game;
    platform::Ref<lib::ui::PushButton> controlLeft, controlRight;
    platform::Ref<lib::ui::SwitchButton> horn, alarmBttn;
    std::unique_ptr<app::LeftTopHiddenTrigger> homeTrigger;
    platform::Ref<app::ScreenHiddenDetect> leftTopDetector;
    double pauseY = 0;  // of the pause button, when it is there
    platform::TimerRef opening;  // lowers the curtain when a game has begun
};

}  // namespace scripts
