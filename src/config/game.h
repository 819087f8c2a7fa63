#pragma once

#include "platform/program/loop.h"

namespace config {

// Starts the game on its screen: from here on everything happens in ticks. False when there is no screen, or when it runs
// already.
bool startGame(const platform::Settings& settings);
void endGame();

}  // namespace config
