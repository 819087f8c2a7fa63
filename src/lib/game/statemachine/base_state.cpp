/*
 * Pairs each stay with one release: doEnter() clears isDestroyed, and the first removeSelf() after
 * that sets it and calls onDestroy().
 */
#include "lib/game/statemachine/base_state.h"

#include <utility>

namespace lib {

void BaseState::removeSelf() {
    if (!std::exchange(isDestroyed, true)) onDestroy();
}

void BaseState::doEnter(const StateEvent& event) {
    logger.debug("enter");
    isDestroyed = false;
    enter(event);
}

bool BaseState::doLeave(const StateEvent& event) {
    logger.debug("leave");
    leave(event);
    // Named with its class, so an override of removeSelf() is passed over here.
    BaseState::removeSelf();
    return true;
}

}  // namespace lib
