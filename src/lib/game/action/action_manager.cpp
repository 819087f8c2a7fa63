/*
 * Keeps a queue whose front action runs while the newest request waits behind it. A request drops
 * whatever hasn't started, joins the queue and asks the front to give way. When an action calls
 * over(), finishAction takes it out and starts the next, so control passes on without polling.
 */
#include "lib/game/action/action_manager.h"

#include <algorithm>
#include <stdexcept>

#include "lib/game/action/system_actions.h"

namespace lib {

ActionManager::ActionManager() {
    using Main = std::function<void(std::shared_ptr<Action>)>;
    // any_cast wants the exact type: a bare lambda must first be wrapped in the std::function, or
    // std::bad_any_cast is thrown.
    registerAction("sys.async", [](const std::any& of) { return asyncAction(std::any_cast<Main>(of)); });
    registerAction("sys.delay", [](const std::any& of) { return delayAction(std::any_cast<DelayAction>(of)); });
    registerAction("sys.interruptable",
                   [](const std::any& of) { return interruptableAction(std::any_cast<QuickAction>(of)); });
    registerAction("sys.uninterruptable",
                   [](const std::any& of) { return uninterruptableAction(std::any_cast<QuickAction>(of)); });
}

ActionManager::~ActionManager() { clearQueue(); }

void ActionManager::registerAction(const std::string& name, Factory factory) { actions[name] = std::move(factory); }

void ActionManager::setNextAction(const std::string& name, const std::string& interruptArgument,
                                  const std::any& parameters) {
    auto found = actions.find(name);
    if (found == actions.end())
        throw std::logic_error("cannot found action with name " + name + " in action register table ");
    // The factory runs before the queue is touched, so if it throws, the queue stays as it was.
    setNextAction(name, found->second(parameters), interruptArgument);
}

void ActionManager::setNextAction(const std::string& name, std::unique_ptr<Action> next, const std::string& argument) {
    auto isWaiting = [](const std::shared_ptr<Action>& each) { return !each->mustHappen; };
    auto firstWaiting = std::find_if(actionQueue.begin(), actionQueue.end(), isWaiting);
    // With A running and B waiting, a request for C drops B and leaves A, C. B gets onRemove, not
    // onDestroy, once it is out of the queue.
    std::vector<std::shared_ptr<Action>> dropped(firstWaiting, actionQueue.end());
    actionQueue.erase(firstWaiting, actionQueue.end());
    for (const std::shared_ptr<Action>& action : dropped) action->onRemove();

    std::shared_ptr<Action> action = std::move(next);
    action->actionName = name;
    action->manager = this;
    actionQueue.push_back(action);
    if (actionQueue.size() == 1) return startHead();

    std::shared_ptr<Action> running = actionQueue.front();
    running->todoInterrupt = argument.empty() ? Action::Interrupt::wanted : Action::Interrupt::high;
    if (!std::exchange(running->wasInterrupted, true)) running->onInterrupt(argument);
}

void ActionManager::startHead() {
    if (actionQueue.empty()) return;
    // This copy keeps the action alive if start() calls over() right away.
    std::shared_ptr<Action> head = actionQueue.front();
    head->doStart();
}

void ActionManager::finishAction(Action* action) {
    // A waiting action may end too; the running one must not be started again then.
    bool wasHead = !actionQueue.empty() && actionQueue.front().get() == action;
    std::erase_if(actionQueue, [action](const std::shared_ptr<Action>& each) { return each.get() == action; });
    if (wasHead) startHead();
}

void ActionManager::clearQueue() {
    // Emptied first, so onDestroy already sees an empty queue. removeSelf cuts the tie to the
    // manager, so no successor starts.
    std::vector<std::shared_ptr<Action>> all = std::exchange(actionQueue, {});
    for (auto action = all.rbegin(); action != all.rend(); ++action) (*action)->removeSelf();
}

}  // namespace lib
