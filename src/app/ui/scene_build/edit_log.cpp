/*
 * Records edits by comparing the machine with a remembered state, and takes them back by assigning
 * saved states. commit() has findChanges() collect the differences and gives the undo log two
 * closures that both lead to replay(), which restores parts, drawing order and selection. known
 * and knownOrder must match the machine after each of these, because the next comparison starts
 * from them; inEffect names the step that later nudges are added to. While isReplaying is set,
 * commits are ignored, so a replay makes no steps of its own.
 */
#include "app/ui/scene_build/edit_log.h"

#include "app/ui/scene_build/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/core/undo_redo.h"
#include "platform/errors.h"

namespace app {
using parts::Base;
using platform::Json;

namespace {

constexpr double tolerance = 1e-6;  // units, degrees and ratios: less than this is rounding, not an edit

// 10 and 10.0000005 are the same, 10 and 10.00001 are not.
bool isSame(double a, double b) { return std::abs(a - b) <= tolerance; }

bool isSame(const lib::Pose& a, const lib::Pose& b) {
    return isSame(a.x, b.x) && isSame(a.y, b.y) && isSame(a.rotation, b.rotation) && isSame(a.xScale, b.xScale) &&
           isSame(a.yScale, b.yScale);
}

bool isSame(const Json& a, const Json& b) {
    // Numbers are compared before types, so that an integer 1 equals a floating 1.0.
    if (a.is_number() && b.is_number()) return isSame(a.get<double>(), b.get<double>());
    if (a.size() != b.size() || a.type() != b.type()) return false;
    if (!a.is_structured()) return a == b;
    return std::equal(a.begin(), a.end(), b.begin(), [](const Json& x, const Json& y) { return isSame(x, y); });
}

// What an edit can change of a part. Marks are no edits.
Json editedContent(PartRecord record) {
    record.isFixed = false;
    return record.toJson();
}

}  // namespace

// A part as it was at one moment. The picker is kept because makePart() needs it to make a removed
// part again.
struct EditLog::PartState {
    PartRecord record;
    lib::Pose pose;
    BasePicker* picker;
};

// An empty before means that the step made the part, an empty after that it removed it.
struct EditLog::Change {
    PartId id;
    State before, after;
};

// previous chains the steps, so that undo knows which one is in effect afterwards.
struct EditLog::Step {
    std::vector<Change> changes;
    std::vector<PartId> orderBefore, orderAfter;
    PartId selected = PartId::none;
    std::shared_ptr<Step> previous;
};

EditLog::EditLog(MachineManager& machine) : machine(machine) {}
EditLog::~EditLog() = default;

EditLog::State EditLog::stateOf(Base* part) const {
    return std::make_shared<PartState>(PartState{part->toData(), lib::Pose::of(*part), part->picker});
}

bool EditLog::hasChanged(Base* part, const PartState& state, bool thorough) const {
    if (!isSame(lib::Pose::of(*part), state.pose)) return true;
    return thorough && !isSame(editedContent(part->toData()), editedContent(state.record));
}

void EditLog::restart() {
    known.clear();
    for (Base* part : machine.list()) known[part->id] = stateOf(part);
    knownOrder = machine.getOrderList();
    // Without a step in effect, amend() still renews known but has no step to add nudges to.
    inEffect = nullptr;
}

// Only what the player edits, and parts made of pieces, can change without their pose: comparing poses is cheap.
void EditLog::findChanges(Step& step, Base* edited) {
    step.orderBefore = std::move(knownOrder);
    knownOrder = machine.getOrderList();
    step.orderAfter = knownOrder;

    std::size_t stillThere = 0;
    for (Base* part : machine.children()) {
        // A new part gets an empty entry here, which then serves as its before.
        State& state = known[part->id];
        if (state) ++stillThere;
        if (state && !hasChanged(part, *state, part == edited || part->isEditedByPieces())) continue;
        State before = std::exchange(state, stateOf(part));
        if (!before) ++stillThere;
        step.changes.push_back({part->id, before, state});
    }
    // Each present part was counted once, so known is larger only if some are gone. With five
    // known, one removed and one added, known has six entries and the count is five.
    if (stillThere == known.size()) return;

    std::set<PartId> present(knownOrder.begin(), knownOrder.end());
    for (PartId id : step.orderBefore) {
        if (present.contains(id)) continue;
        // Takes the entry out of known and keeps its state, from which undo can make the part
        // again.
        auto gone = known.extract(id);
        if (gone) step.changes.push_back({id, gone.mapped(), nullptr});
    }
}

void EditLog::commit(const std::string& name, Base* part) {
    if (isReplaying) return;
    auto step = std::make_shared<Step>();
    findChanges(*step, part);
    // An edit without effect leaves no step, but a mere change of drawing order does.
    if (step->changes.empty() && step->orderBefore == step->orderAfter) return;

    if (part) step->selected = part->id;
    step->previous = inEffect;
    inEffect = step;

    lib::UndoRedo& log = *machine.undoRedo;
    log.createAction(name);
    // Both closures share the step, so what amend() adds to it later is replayed too.
    log.addDoMethod("redo " + name, [this, step] { replay(step, true); });
    log.addUndoMethod("undo " + name, [this, step] { replay(step, false); });
    log.commitAction();
}

// Selecting a part may nudge it onto the grid, which is no step of its own: it belongs to the last one.
void EditLog::amend() {
    Step nudges;
    findChanges(nudges, nullptr);
    if (!inEffect) return;
    for (Change& nudge : nudges.changes) {
        // A part that the step already holds keeps its older before. Moved from 0 to 50 and then
        // nudged to 52, it goes back to 0 on undo and to 52 on redo.
        auto same = std::find_if(inEffect->changes.begin(), inEffect->changes.end(),
                                 [&](const Change& each) { return each.id == nudge.id; });
        if (same == inEffect->changes.end()) inEffect->changes.push_back(std::move(nudge));
        else same->after = std::move(nudge.after);
    }
    inEffect->orderAfter = knownOrder;
}

void EditLog::replay(const std::shared_ptr<Step>& step, bool isRedo) {
    isReplaying = true;
    platform::guarded([&] {
        machine.hide();
        // Has to come before the first restore(), which overwrites both the nudged parts and the
        // states they are compared with.
        amend();
        for (const Change& change : step->changes) restore(change.id, isRedo ? change.after : change.before);
        knownOrder = isRedo ? step->orderAfter : step->orderBefore;
        restoreOrder();

        // Connectors look for the parts under them. That may move them, or bring them to the front: all that is put back.
        machine.checkPin();
        // known holds the wanted states by now, so whatever differs from them was shifted by
        // checkPin().
        for (Base* part : machine.list()) {
            const State& state = known[part->id];
            if (state && hasChanged(part, *state, part->isEditedByPieces())) restorePose(part, *state);
        }
        restoreOrder();
    });
    inEffect = isRedo ? step : step->previous;
    if (Base* part = machine.find(step->selected)) machine.select(part);
    isReplaying = false;
}

void EditLog::restore(PartId id, const State& state) {
    Base* part = machine.find(id);
    if (!state) {
        known.erase(id);
        if (part) machine.remove(part, true);
        return;
    }
    known[id] = state;
    if (!part) {
        part = machine.makePart(state->record, state->picker);
        if (!part) return;
        // The new part takes over the old id, since known, the orders and the other steps refer to
        // it by that.
        part->id = id;
    }
    restorePose(part, *state);
}

void EditLog::restorePose(Base* part, const PartState& state) {
    part->fromData(state.record);
    // The pose comes after the record so that it has the last word, and the detector is made anew
    // once both are in place.
    state.pose.applyTo(*part);
    part->reCreateDetector();
}

void EditLog::restoreOrder() {
    std::unordered_map<PartId, Base*> parts;
    for (Base* part : machine.list()) parts[part->id] = part;
    std::vector<Base*> order;
    // An id without a part, such as one that makePart() could not make, is passed over.
    for (PartId id : knownOrder)
        if (auto found = parts.find(id); found != parts.end()) order.push_back(found->second);
    machine.arrange(order);
    machine.updateOrder();
}

}  // namespace app
