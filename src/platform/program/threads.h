#pragma once

#include <functional>

namespace platform {

// The game runs on one thread. Slow work (network, zip) runs elsewhere and hands its result over here.

// Calls the function at the next tick, on the game's thread. From any thread.
void runOnMainThread(std::function<void()> callback);
// Runs the job on a thread beside the game's, one job after another. It must not touch anything of the game.
void runInBackground(std::function<void()> job);

// Whether something is on its way from out there. Whoever plays the game faster than the clock has to wait for it.
bool hasOutsideWork();
void countOutsideWork(int change);  // for work that runs neither here nor there

// The loop calls this once a tick. What a callback asks for here comes with the next tick.
void deliverToMainThread();

}  // namespace platform
