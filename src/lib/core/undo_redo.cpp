/*
 * Keeps a list of actions and an index, currentAction, that parts those in effect from those taken
 * back. createAction opens an action, the add methods fill it, and the commitAction that closes
 * the outermost level moves the index past it. Undo and redo then run the stored steps and shift
 * the index.
 */
#include "lib/core/undo_redo.h"

#include <stdexcept>

#include "lib/system/action_trail.h"
#include "platform/program/loop.h"

namespace lib {
namespace {

constexpr double mergeTime = 800;  // ms

}  // namespace

void UndoRedo::createAction(const std::string& name, MergeMode mode) {
    if (actionLevel == 0) {
        actions.resize(currentAction);  // what was taken back can't be done again after a new edit
        double now = platform::now();
        if (!reopenLast(name, mode, now)) {
            actions.push_back({name, now, {}, {}});
            mergeMode = MergeMode::disable;
        }
        isOpen = true;
    }
    ++actionLevel;
    EventCreateAction event;
    dispatchToAll(event);
}

// Runs after the undone tail is cut off, so the last entry is the newest action in effect. Each
// merge renews lastTick: edits at 0, 700 and 1400 ms become one action.
bool UndoRedo::reopenLast(const std::string& name, MergeMode mode, double now) {
    if (mode == MergeMode::disable || actions.empty()) return false;
    Action& last = actions.back();
    if (last.name != name || now >= last.lastTick + mergeTime) return false;
    if (mode == MergeMode::ends && !last.doOperations.empty()) last.doOperations.pop_back();
    last.lastTick = now;
    // Makes the index point at the reopened action again; the commit counts it once more.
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
    openAction("addDoMethod", label).doOperations.push_back({label, std::move(step)});
}

void UndoRedo::addUndoMethod(const std::string& label, std::function<void()> step) {
    Action& action = openAction("addUndoMethod", label);
    // When merging by ends, the first undo steps already lead back to the state before the whole
    // series.
    if (mergeMode != MergeMode::ends) action.undoOperations.push_back({label, std::move(step)});
}

void UndoRedo::commitAction() {
    if (actionLevel <= 0) throw std::logic_error("UndoRedo:commitAction self.actionLevel <= 0");
    if (--actionLevel > 0) return;
    EventBeforeCommitAction before;
    // Sent while isOpen still holds, so that listeners can add steps.
    dispatchToAll(before);
    isOpen = false;
    ++currentAction;
    EventCommitAction after;
    dispatchToAll(after);
}

bool UndoRedo::undo() {
    if (!hasUndo()) return false;
    // The index moves only afterwards, whereas redo moves it first. Either way
    // getCurrentActionName names the action being replayed while its steps run.
    replay(actions[currentAction - 1].undoOperations);
    --currentAction;
    return true;
}

bool UndoRedo::redo() {
    if (!hasRedo()) return false;
    ++currentAction;
    replay(actions[currentAction - 1].doOperations);
    return true;
}

// Works on a copy, so a step that changes the log can't pull the list from under the loop.
void UndoRedo::replay(std::vector<Operation> operations) {
    for (const Operation& operation : operations) {
        if (operation.label != viewBefore && operation.label != viewAfter) pushAction("UNDO_REDO:" + operation.label);
        operation.run();
    }
}

std::string UndoRedo::getCurrentActionName() const { return hasUndo() ? actions[currentAction - 1].name : ""; }

void UndoRedo::clearHistory() {
    actions.clear();
    currentAction = actionLevel = 0;
    isOpen = false;
    mergeMode = MergeMode::disable;
}

}  // namespace lib
