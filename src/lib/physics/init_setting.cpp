/*
 * Starts the shared physics world first, then sets downward gravity, time scale and step count.
 */
#include "lib/physics/init_setting.h"

#include "platform/physics/physics.h"

namespace lib {

void initSetting() {
    platform::Physics& world = platform::physics();
    world.start();
    world.setGravity(0, 9.8);
    world.timeScale = 1;
    world.numSteps = INIT_NUM_STEPS;
}

}  // namespace lib
