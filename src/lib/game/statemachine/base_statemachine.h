#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "lib/game/statemachine/base_state.h"
#include "platform/basics/object.h"

namespace lib {

// States with a life of their own, and named events that lead from one to another.
//
//     auto machine = platform::make<StateMachine>();
//     machine->registerStateObject(std::make_unique<Idle>());
//     machine->addEvent("go", {"idle"}, "run");
//     machine->start("idle");
//     machine->doEvent("go");
class StateMachine : public platform::Object {
public:
    enum class Result { succeeded, noTransition, cancelled, pending, failure };
    struct Event {
        std::string name;
        std::vector<std::string> from;  // "*" = any state
        std::string to;
    };
    using Listener = std::function<void(const StateEvent&)>;

    void registerStateObject(std::unique_ptr<BaseState> state);
    void addEvent(const std::string& name, std::vector<std::string> from, const std::string& to);
    // Enters the first state at once. Throws when an event names a state that has no object.
    void start(const std::string& initial);

    const std::string& getState() const { return current; }
    const std::string& getStateName() const { return current; }
    BaseState* getStateObject(const std::string& name) const;  // nullptr when there is none
    const Event* getEvent(const std::string& name) const;      // the first of that name

    // Whether the event applies now. While a state that is to be left still works, none does. Throws for an event that
    // was never added.
    bool canDoEvent(const std::string& name) const;
    std::optional<Result> doEvent(const std::string& name, std::any args = {});  // nothing when it does not apply
    // Asks nobody, not even the state that is left.
    Result doEventForce(const std::string& name, std::any args = {});

    void addChangeStateListener(Listener listener) { listeners.push_back(std::move(listener)); }

    void removeSelf();  // releases what the present state holds

private:
    const Event* applicable(const std::string& name) const;
    std::shared_ptr<BaseState> find(const std::string& state) const;
    std::shared_ptr<BaseState> namesake(const std::string& event) const;  // hears of the event that has its name
    void change(const StateEvent& event);

    std::vector<Event> events;
    std::vector<std::string> states;  // that events name, in the order in which they first did
    std::map<std::string, std::shared_ptr<BaseState>> stateObjects;
    std::vector<Listener> listeners;
    std::string current = "none";
    long waiting = 0;  // number of the change that an old state has put off
    long changes = 0;
};

}  // namespace lib
