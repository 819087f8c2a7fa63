#include "app/ui/status/game_complete.h"

#include "app/lib/scene_helper.h"

namespace app {

using platform::TouchEvent;

GameComplete::GameComplete(MyScene& scene, Options options)
    : MissionComplete(scene, options.marblesGroup, std::move(options.onClose)) {
    platform::DisplayObject* next = showButton("next", std::move(options.onNext));
    showButton("restart", std::move(options.onRestart));
    showButton("back", std::move(options.onBack));
    if (options.hasNextCourse) return;
    static_cast<platform::Shape*>(next)->setFillColor({0.4f, 0.4f, 0.4f, 1});
    lib::Component::disable<lib::Button>(next);
}

platform::DisplayObject* GameComplete::showButton(const std::string& button, std::function<void()> onRelease) {
    platform::DisplayObject* shown =
        uiMgr->registerButton({"group", button}, [this](TouchEvent&) { scene.sndMgr->tap(); },
                              [act = std::move(onRelease)](TouchEvent&) {
                                  if (act) act();
                              });
    shown->setVisible(true);
    return shown;
}

}  // namespace app
