#pragma once

#include "lib/game/statemachine/base_statemachine.h"

namespace lib {

// A machine whose states are only functions: "onEnter_run" is called when "run" is entered, "onLeave_run" when it is
// left. It is started already.
using StateHandlers = std::map<std::string, std::function<void(BaseState&)>>;
platform::Ref<StateMachine> simpleStateMachine(const std::string& initial,
                                               const std::vector<StateMachine::Event>& events, StateHandlers handlers);

}  // namespace lib
