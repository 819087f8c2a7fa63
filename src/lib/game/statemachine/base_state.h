#pragma once

#include <any>
#include <functional>
#include <string>

#include "lib/system/logger.h"

namespace lib {

// What a change of state is about.
struct StateEvent {
    std::string name;
    std::string from, to;
    std::any args;
    std::function<void()> transition;  // completes a change that the old state has put off
};

// A state of a StateMachine. Whatever it holds it releases in onDestroy, which comes once for every stay.
class BaseState {
public:
    explicit BaseState(std::string name, std::any params = {})
        : name(std::move(name)), params(std::move(params)), logger("state-" + this->name) {}
    BaseState(const BaseState&) = delete;
    BaseState& operator=(const BaseState&) = delete;
    virtual ~BaseState() = default;

    const std::string name;
    const std::any params;

    virtual bool isAsync() const { return false; }
    virtual void removeSelf();  // onDestroy, unless it ran already for this stay

protected:
    // Around an event that has this state's own name. False refuses the event.
    virtual bool before(const StateEvent& event) { return true; }
    virtual void after(const StateEvent& event) {}

    virtual void enter(const StateEvent& event) {}
    virtual void leave(const StateEvent& event) {}
    virtual void onDestroy() {}

    Logger logger;

private:
    friend class StateMachine;
    friend class AsyncState;
    virtual void doEnter(const StateEvent& event);
    virtual bool doLeave(const StateEvent& event);  // false: later, through event.transition

    bool isDestroyed = true;
};

}  // namespace lib
