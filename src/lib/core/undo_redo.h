#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/program/events.h"

namespace lib {

// The command log of the work bench. It never edits anything itself: the caller makes the change, then records how to
// repeat it and how to take it back. Steps run in the order in which they were added, undo steps too.
//
// Listen to its events with undoRedo.listen<UndoRedo::EventCreateAction>(this, ...).
class UndoRedo : public platform::EventSource {
public:
    struct EventCreateAction {};        // with every createAction, nested ones too; steps may be added
    struct EventBeforeCommitAction {};  // once for each action; steps may still be added
    struct EventCommitAction {};

    // How an action joins the last one when both have the same name and less than 800 ms lie between them.
    enum class MergeMode {
        disable,
        ends,  // keeps the first undo steps and the last do step
        all,   // appends all steps
    };

    // Inside an open action this only opens another level: the inner steps join the outer action.
    void createAction(const std::string& name, MergeMode mode = MergeMode::disable);
    // The label names the step in the trail of user actions.
    void addDoMethod(const std::string& label, std::function<void()> step);
    void addUndoMethod(const std::string& label, std::function<void()> step);
    void commitAction();

    bool hasUndo() const { return currentAction > 0; }
    bool hasRedo() const { return currentAction < static_cast<int>(actions.size()); }
    bool undo();  // false when there is nothing to take back
    bool redo();
    std::string getCurrentActionName() const;  // "" when nothing can be taken back
    void clearHistory();

    // These two steps only move the view. They stay out of the trail.
    static constexpr const char* viewBefore = "transitionWorkGroupBeforeUndoRedo";
    static constexpr const char* viewAfter = "resetViewAfterUndoRedo";

private:
    struct Operation {
        std::string label;
        std::function<void()> run;
    };
    struct Action {
        std::string name;
        double lastTick = 0;
        std::vector<Operation> doOperations, undoOperations;
    };
    Action& openAction(const char* caller, const std::string& label);
    bool reopenLast(const std::string& name, MergeMode mode, double now);
    static void replay(std::vector<Operation> operations);

    std::vector<Action> actions;
    int currentAction = 0;  // how many actions are in effect; those after it can be done again
    int actionLevel = 0;  // of createAction calls not yet committed
    bool isOpen = false;  // steps may be added
    MergeMode mergeMode = MergeMode::disable;
};

}  // namespace lib
