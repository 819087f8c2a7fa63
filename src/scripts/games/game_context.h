#pragma once

#include "lib/game/signal.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"

namespace scripts {

// What a game waits for, moves and tells. It stands still while the game is paused.
class GameContext {
public:
    lib::TimerManager timerMgr;
    lib::TransitionManager transMgr;
    lib::SignalRegistry signals;  // "game_create", and so on for start, suspend, pause, resume and exit
    bool paused = false, debug = false;

    void onCreate() { signals.emit("game_create"); }
    void onStart() { signals.emit("game_start"); }
    void onSuspend() { signals.emit("game_suspend"); }
    void onPause();
    void onResume();
    void onExit();  // nothing comes from it any more
};

}  // namespace scripts
