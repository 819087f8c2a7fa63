/*
 * Holds back a transition: doLeave() calls leave() at once, then a timer looks for completion
 * before it removes the state and runs the transition.
 */
#include "lib/spare/async_state.h"

namespace lib {

AsyncState::~AsyncState() {
    // The timer's function uses this object, so it must not run afterwards.
    if (poll) poll->cancel();
}

void AsyncState::removeSelf() {
    if (poll) poll->cancel();
    BaseState::removeSelf();
}

void AsyncState::doEnter(const StateEvent& event) {
    completed = interruptable = false;
    BaseState::doEnter(event);
}

bool AsyncState::doLeave(const StateEvent& event) {
    leave(event);
    auto check = [this, transition = event.transition](platform::Timer& timer) {
        if (!completed) return;
        logger.debug("leave");
        timer.cancel();
        removeSelf();
        transition();
    };
    poll = platform::startTimer(1, std::function<void(platform::Timer&)>(check), -1);
    return false;
}

}  // namespace lib
