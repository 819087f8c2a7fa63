#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/ui/scene_build/scripts/i_machine.h"

namespace app {

class MachineManager;

// Turns edits of a machine into undo steps. It remembers the machine as the last step left it, so it finds out by
// itself what an edit has changed, on whatever part: a beam that was moved, the pins that went along, a connector that
// fell on another part and snapped to its middle. A step holds those parts before and after, and the drawing order.
// Undo and redo assign what was saved, so nothing drifts however often they are used.
class EditLog {
public:
    explicit EditLog(MachineManager& machine);
    ~EditLog();

    // `part` is what the player has edited; it is selected again by undo and redo.
    void commit(const std::string& name, parts::Base* part);
    // What touching a part has changed, such as its place on the grid or the layer of a loose pin, is no step of its own:
    // it belongs to the last one.
    void amend();
    void restart();  // the machine was loaded: its present state is where undo ends

    // Whether the machine is as it was when this was last noted, by whatever way it came back there.
    bool isSaved() const { return known == saved; }
    void noteSaved() { saved = known; }
    void noteUnsaved() { saved.assign(1, nullptr); }  // something has changed that is no edit

private:
    struct PartState;
    struct Change;
    struct Step;
    using State = std::shared_ptr<const PartState>;  // empty = the part is not there
    using Order = std::shared_ptr<const std::vector<PartId>>;  // bottom first; most steps share theirs

    static State stateOf(parts::Base* part);
    static bool hasChanged(parts::Base* part, const PartState& state, bool thorough);
    static void restorePose(parts::Base* part, const PartState& state);
    std::vector<Change> findChanges(parts::Base* edited);
    void replay(const std::shared_ptr<Step>& step, bool isRedo);
    void restore(const std::set<PartId>& changed);
    void rememberOrder();

    MachineManager& machine;
    std::vector<State> known;        // in drawing order
    std::vector<State> saved;
    Order knownOrder;
    // In the machine's list, by which bodies push each other: of all parts that were ever there. New ones come last.
    std::unordered_map<PartId, std::size_t> listPlaces;
    std::weak_ptr<Step> inEffect;  // the last step that was done and not taken back; the undo log owns it
    bool isReplaying = false;
};

}  // namespace app
