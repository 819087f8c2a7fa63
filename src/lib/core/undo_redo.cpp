#include "lib/core/undo_redo.h"

#include <stdexcept>

#include "lib/system/action_trail.h"
#include "platform/loop.h"

namespace lib {
namespace {

constexpr double mergeTime = 800;  // ms

}  // namespace

void UndoRedo::createAction(const std::string& name, MergeMode mode) {
    if (level == 0) {
        actions.resize(currentAction);  // what was taken back can't be done again after a new edit
        double now = platform::now();
        if (!reopenLast(name, mode, now)) {
            actions.push_back({name, now, {}, {}});
            mergeMode = MergeMode::disable;
        }
        isOpen = true;
    }
    ++level;
    ActionCreated event;
    dispatchToAll(event);
}

bool UndoRedo::reopenLast(const std::string& name, MergeMode mode, double now) {
    if (mode == MergeMode::disable || actions.empty()) return false;
    Action& last = actions.back();
    if (last.name != name || now >= last.lastTick + mergeTime) return false;
    if (mode == MergeMode::ends && !last.doSteps.empty()) last.doSteps.pop_back();
    last.lastTick = now;
    --currentAction;
    mergeMode = mode;
    return true;
}

UndoRedo::Action& UndoRedo::openAction(const char* caller, const std::string& label) {
    if (!isOpen)
        throw std::logic_error("UndoRedo:" + std::string(caller) + " <" + label +
                               "> self.currentAction + 1 > #self.actions");
    return actions[currentAction];
}

void UndoRedo::addDoMethod(const std::string& label, std::function<void()> step) {
    openAction("addDoMethod", label).doSteps.push_back({label, std::move(step)});
}

void UndoRedo::addUndoMethod(const std::string& label, std::function<void()> step) {
    Action& action = openAction("addUndoMethod", label);
    if (mergeMode != MergeMode::ends) action.undoSteps.push_back({label, std::move(step)});
}

void UndoRedo::commitAction() {
    if (level <= 0) throw std::logic_error("UndoRedo:commitAction self.actionLevel <= 0");
    if (--level > 0) return;
    ActionWillCommit before;
    dispatchToAll(before);
    isOpen = false;
    ++currentAction;
    ActionCommitted after;
    dispatchToAll(after);
}

bool UndoRedo::undo() {
    if (!hasUndo()) return false;
    replay(actions[currentAction - 1].undoSteps);
    --currentAction;
    return true;
}

bool UndoRedo::redo() {
    if (!hasRedo()) return false;
    ++currentAction;
    replay(actions[currentAction - 1].doSteps);
    return true;
}

void UndoRedo::replay(std::vector<Step> steps) {
    for (const Step& step : steps) {
        if (step.label != viewBefore && step.label != viewAfter) pushAction("UNDO_REDO:" + step.label);
        step.run();
    }
}

std::string UndoRedo::getCurrentActionName() const { return hasUndo() ? actions[currentAction - 1].name : ""; }

void UndoRedo::clearHistory() {
    actions.clear();
    currentAction = level = 0;
    isOpen = false;
    mergeMode = MergeMode::disable;
}

}  // namespace lib
