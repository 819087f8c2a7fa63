#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/ui/scene_build/i_machine.h"

namespace app {

class MachineManager;

// Turns edits of a machine into undo steps. It remembers the machine as the last step left it, so it finds out by itself
// what an edit has changed, on whatever part: a beam that was moved, the pins that went along, a connector that fell on
// another part and snapped to its middle. A step holds those parts before and after, and the drawing order. Undo and redo
// assign what was saved, so nothing drifts however often they are used.
class EditLog {
public:
    explicit EditLog(MachineManager& machine);
    ~EditLog();

    // `part` is what the player has edited; it is selected again by undo and redo.
    void commit(const std::string& name, parts::Base* part);
    void restart();  // the machine was loaded: its present state is where undo ends

private:
    struct PartState;
    struct Change;
    struct Step;
    using State = std::shared_ptr<const PartState>;  // empty = the part is not there

    State stateOf(parts::Base* part) const;
    bool hasChanged(parts::Base* part, const PartState& known, bool thorough) const;
    void findChanges(Step& step, parts::Base* edited);
    void amend();
    void replay(const std::shared_ptr<Step>& step, bool isRedo);
    void restore(PartId id, const State& state);
    void restorePose(parts::Base* part, const PartState& state);
    void restoreOrder();

    MachineManager& machine;
    std::unordered_map<PartId, State> known;
    std::vector<PartId> knownOrder;
    std::shared_ptr<Step> inEffect;  // the last step that was done and not taken back
    bool isReplaying = false;
};

}  // namespace app
