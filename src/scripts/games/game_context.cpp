#include "scripts/games/game_context.h"

namespace scripts {

void GameContext::onPause() {
    signals.emit("game_pause");
    paused = true;
    timerMgr.pauseAll();
    transMgr.pauseAll();
}

void GameContext::onResume() {
    signals.emit("game_resume");
    paused = false;
    timerMgr.resumeAll();
    transMgr.resumeAll();
}

void GameContext::onExit() {
    signals.emit("game_exit");
    signals.clearAll();
    timerMgr.cancelAll();
    transMgr.cancelAll();
}

}  // namespace scripts
