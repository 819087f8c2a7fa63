#pragma once

namespace lib {

constexpr double INIT_NUM_STEPS = 2;  // steps of the physics a tick in normal play

// Starts the world with its usual gravity and speed.
void initSetting();

}  // namespace lib
