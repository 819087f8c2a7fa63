#pragma once

#include "lib/game/action/action_manager.h"

// Ready-made actions for setNextAction. Every manager also knows them by name: "sys.async", "sys.delay",
// "sys.interruptable" and "sys.uninterruptable", which take as parameters what the functions here take.
namespace lib {

// Runs until the function, now or later, calls over() of the action.
std::unique_ptr<Action> asyncAction(std::function<void(std::shared_ptr<Action>)> mainFunc);

struct DelayAction {
    double time = 0;
    std::function<void()> onBefore, onAfter;
};
// Gives way only to the argument "stop_sys_delay", then without onAfter.
std::unique_ptr<Action> delayAction(DelayAction options);

struct QuickAction {
    std::function<void(Action&)> mainFunc, interruptFunc, destroyFunc;
};
std::unique_ptr<Action> interruptableAction(QuickAction options);
std::unique_ptr<Action> uninterruptableAction(QuickAction options);

// "sys.empty": does nothing until a newer request comes. Whoever wants it by name registers it.
inline std::unique_ptr<Action> emptyAction() { return std::make_unique<Action>(); }

}  // namespace lib
