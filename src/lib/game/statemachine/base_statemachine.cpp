/*
 * Runs named events that move the machine from one state to another. doEvent() picks the fitting
 * event, asks the state that shares the event's name, lets the old state leave and then completes
 * through change(), which enters the new state, tells the listeners and calls after(). An old
 * state may put the change off, and until it is completed or dropped its number stands in waiting
 * and blocks other events. doEventForce() goes to change() without asking. Events and state
 * objects have to be added before start().
 */
#include "lib/game/statemachine/base_statemachine.h"

#include <algorithm>
#include <stdexcept>

namespace lib {

namespace {

bool leadsFrom(const StateMachine::Event& event, const std::string& state) {
    return std::ranges::find(event.from, state) != event.from.end();
}

}  // namespace

void StateMachine::registerStateObject(std::unique_ptr<BaseState> state) {
    std::string name = state->name;
    stateObjects[name] = std::move(state);
}

void StateMachine::addEvent(const std::string& name, std::vector<std::string> from, const std::string& to) {
    std::vector<std::string> named = from;
    named.push_back(to);
    // "none" and "*" are not states and need no object. Every other name is kept once, and start()
    // checks that each has its object.
    for (const std::string& state : named)
        if (state != "none" && state != "*" && std::ranges::find(states, state) == states.end())
            states.push_back(state);
    events.push_back({name, std::move(from), to});
}

void StateMachine::start(const std::string& initial) {
    for (const std::string& state : states)
        if (!getStateObject(state)) throw std::logic_error("not state with name" + state);
    if (std::ranges::find(states, initial) == states.end())
        throw std::logic_error("no event leads to the first state, " + initial);
    // Before the first start current is "none", so the first state sees a "startup" event from
    // "none".
    change({"startup", current, initial, {}, nullptr});
}

std::shared_ptr<BaseState> StateMachine::find(const std::string& state) const {
    auto found = stateObjects.find(state);
    return found == stateObjects.end() ? nullptr : found->second;
}

std::shared_ptr<BaseState> StateMachine::namesake(const std::string& event) const {
    return std::ranges::find(states, event) == states.end() ? nullptr : find(event);
}

BaseState* StateMachine::getStateObject(const std::string& name) const { return find(name).get(); }

const StateMachine::Event* StateMachine::getEvent(const std::string& name) const {
    auto found = std::ranges::find(events, name, &Event::name);
    return found == events.end() ? nullptr : &*found;
}

// Of several events of one name the last that fits counts, and one that names the state before one for any state.
const StateMachine::Event* StateMachine::applicable(const std::string& name) const {
    for (const std::string& state : {current, std::string("*")})
        for (auto event = events.rbegin(); event != events.rend(); ++event)
            if (event->name == name && leadsFrom(*event, state)) return &*event;
    return nullptr;
}

bool StateMachine::canDoEvent(const std::string& name) const {
    if (!getEvent(name)) throw std::logic_error("no event with name " + name);
    return waiting == 0 && applicable(name);
}

std::optional<StateMachine::Result> StateMachine::doEvent(const std::string& name, std::any args) {
    if (!canDoEvent(name)) return std::nullopt;
    // Keeps the machine alive when a callback lets go of the last reference to it.
    platform::Ref<StateMachine> kept(this);
    StateEvent event{name, current, applicable(name)->to, std::move(args), nullptr};

    std::shared_ptr<BaseState> hearer = namesake(name);
    if (hearer && !hearer->before(event)) return Result::cancelled;
    // An event that leads back to the present state calls only before() and after() of its
    // namesake. Nothing is left or entered, and no listener hears of it.
    if (event.from == event.to) {
        if (hearer) hearer->after(event);
        return Result::noTransition;
    }
    long number = waiting = ++changes;
    // Completes a change at most once. If change 3 is put off and doEventForce() comes first,
    // waiting becomes 0, and the late call for 3 does nothing. The event is copied before its
    // transition is set, so the new state gets it without one.
    auto complete = [self = platform::Weak<StateMachine>(this), event, number] {
        if (self && self->waiting == number) self->change(event);
    };
    event.transition = complete;
    std::shared_ptr<BaseState> old = find(current);
    if (old && !old->doLeave(event)) return Result::pending;
    complete();
    return Result::succeeded;
}

StateMachine::Result StateMachine::doEventForce(const std::string& name, std::any args) {
    const Event* found = applicable(name);
    if (!found) return Result::failure;
    platform::Ref<StateMachine> kept(this);
    StateEvent event{name, current, found->to, std::move(args), nullptr};
    if (event.from == event.to) return Result::noTransition;
    // Only releases what the old state holds; its leave() is not called.
    if (auto old = find(current)) old->removeSelf();
    change(event);
    return Result::succeeded;
}

void StateMachine::change(const StateEvent& event) {
    platform::Ref<StateMachine> kept(this);
    // Both are set before any callback, so that the new state and the listeners already see it as
    // current and can fire events of their own.
    waiting = 0;
    current = event.to;
    if (auto state = find(current)) state->doEnter(event);
    // A copy, so a listener may add another one, which then hears from the next change on.
    for (const Listener& listener : std::vector<Listener>(listeners)) listener(event);
    if (auto hearer = namesake(event.name)) hearer->after(event);
}

void StateMachine::removeSelf() {
    // Drops a change that was put off, so that its late transition cannot enter a state after the
    // release.
    waiting = 0;
    if (auto state = find(current)) state->removeSelf();
}

}  // namespace lib
