#pragma once

#include "lib/game/statemachine/base_state.h"
#include "platform/program/timer.h"

namespace lib {

// A state that is left only when its work is complete: the machine stays in it until somebody calls ok().
class AsyncState : public BaseState {
public:
    using BaseState::BaseState;
    ~AsyncState() override;

    bool isAsync() const override { return true; }
    void ok() { completed = true; }
    void interrupt() { completed = completed || interruptable; }  // only while the state allows it
    void setInterruptable(bool value) { interruptable = value; }   // no longer true at the next entry
    bool isCompleted() const { return completed; }
    void removeSelf() override;

private:
    void doEnter(const StateEvent& event) override;
    bool doLeave(const StateEvent& event) override;

    bool completed = false, interruptable = false;
    platform::TimerRef poll;  // while the machine waits for the state
};

}  // namespace lib
