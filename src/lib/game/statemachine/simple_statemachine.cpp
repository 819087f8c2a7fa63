/*
 * Builds a started StateMachine from a table of functions. Each state that an event leads to
 * becomes a SimpleState, and all of them share one table, in which they look up their function by
 * name on entering and leaving.
 */
#include "lib/game/statemachine/simple_statemachine.h"

namespace lib {

namespace {

class SimpleState : public BaseState {
public:
    SimpleState(const std::string& name, std::shared_ptr<const StateHandlers> handlers)
        : BaseState(name), handlers(std::move(handlers)) {}

private:
    void enter(const StateEvent&) override { call("onEnter_"); }
    void leave(const StateEvent&) override { call("onLeave_"); }
    void call(const std::string& moment) {
        // Entering "run" looks for "onEnter_run"; a missing function is simply skipped.
        auto found = handlers->find(moment + name);
        if (found != handlers->end()) found->second(*this);
    }

    std::shared_ptr<const StateHandlers> handlers;
};

}  // namespace

platform::Ref<StateMachine> simpleStateMachine(const std::string& initial,
                                               const std::vector<StateMachine::Event>& events, StateHandlers handlers) {
    auto machine = platform::make<StateMachine>();
    auto shared = std::make_shared<const StateHandlers>(std::move(handlers));
    for (const StateMachine::Event& event : events) {
        // Several events may lead to one state, which still gets a single object.
        if (!machine->getStateObject(event.to))
            machine->registerStateObject(std::make_unique<SimpleState>(event.to, shared));
        machine->addEvent(event.name, event.from, event.to);
    }
    // Throws if a state is named only as a source, since just the targets got objects.
    machine->start(initial);
    return machine;
}

}  // namespace lib
