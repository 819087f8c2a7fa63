#pragma once

#include <functional>

namespace platform {

// The game runs on one thread. Slow work (network, zip) runs elsewhere and hands its result over here.

// Calls the function at the next tick, on the game's thread. From any thread.
void runOnMainThread(std::function<void()> callback);
// Runs the job on a thread beside the game's, one job after another. It must not touch anything of the game.
void runInBackground(std::function<void()> job);

// The loop calls this once a tick. What a callback asks for here comes with the next tick.
void deliverToMainThread();

}  // namespace platform
