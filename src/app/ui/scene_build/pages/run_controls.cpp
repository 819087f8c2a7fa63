/*
 * Connects the corner button, undo and redo, the theme button and the motor slider with the page,
 * its worktable and the undo log. A press on play hands the page switchToPlaying() as a callback;
 * close() stops the run and ends in switchToBuilding(). Both switches pass through
 * showBuildButtons(), which also ends the breathing of the corner button. The build buttons are
 * created only on a freely built page and stay null elsewhere. Listeners on the undo log add steps
 * to its actions that bring back the view and the skins.
 */
#include "app/ui/scene_build/pages/run_controls.h"

#include <cmath>

#include "app/lib/animation.h"
#include "app/lib/slider.h"
#include "app/model/loader/psd_loader/layout_node.h"
#include "app/ui/helper/bench_button.h"
#include "app/ui/psd_ui_manager.h"
#include "app/ui/scene_build/bench/work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/machine/machine_run.h"
#include "app/ui/scene_build/pages/custom_page.h"
#include "app/ui/scene_build/pages/play_mode_buttons.h"
#include "app/ui/scene_build/scene_build.h"
#include "lib/assets.h"
#include "lib/core/undo_redo.h"
#include "lib/screen.h"
#include "platform/program/log.h"

namespace app {

using lib::UndoRedo;
using platform::Group;
namespace screen = lib::screen;

namespace {

constexpr double inset = 80;  // of the middle of the upper row, from the edge

}  // namespace

RunControls::RunControls(CustomPage& page)
    : RunControls(page, {{"play", "/buttons/play.png", [this] { play(); }},
                         {"close", "/buttons/close.png", [this] { close(); }}}) {}

RunControls::RunControls(CustomPage& page, Faces faces) : page(page) {
    // Must come first: onCreateStartButton() puts the corner button into this group, so that it
    // slides away with the others.
    playModeButtonsGroup = page.add<PlayModeButtons>(page.scene, *page.worktable,
                                                     [&page] { page.worktable->onSwitchThemeButtonTouch(); });
    onCreateManualMotorSlider();
    if (page.isFreelyBuilt()) {
        onCreateBuildModeThemeButton();
        onCreateUndoRedoButton();
    }
    onCreateStartButton(std::move(faces));
}

RunControls::~RunControls() = default;

// ---- Playing and building ----

void RunControls::onCreateStartButton(Faces faces) {
    // Moves onRelease out of the face but leaves its name, which is still needed for the two
    // buttons below.
    auto button = [this](Face& face) {
        lib::ui::ButtonOptions options = benchButton(page.scene, face.picture, std::move(face.onRelease));
        options.defaultScale = face.scale;
        return options;
    };
    startBttn = lib::ui::newSwitchButton({button(faces.first), button(faces.second)}, {.swicthMode = true},
                                         playModeButtonsGroup);
    startBttn->setPosition(screen::R - inset, screen::T + inset);
    startBttn->button(0)->name = faces.first.name;
    startBttn->button(1)->name = faces.second.name;
}

void RunControls::setStartButtonVisible(bool value) { startBttn->setVisible(value); }

void RunControls::breathe() {
    // Without this a second breath would run on top of the first, from whatever scale that one had
    // reached.
    stopBreathing();  // a mission may be completed twice
    breath(startBttn.get(), 1000, 0.1, &page.scene.transMgr);
}

void RunControls::stopBreathing() {
    page.scene.transMgr.cancel(startBttn.get());
    // A cancelled transition leaves the button at a scale somewhere in between, so it is set back
    // by hand.
    startBttn->setScale(1, 1);
}

// The buttons don't change here: the page gets the switch as a callback, and they change when it
// calls that.
void RunControls::play() {
    page.start([this] { switchToPlaying(); });
}

// The order counts: the world leaves its mode before the run stops, the buttons follow, and the
// page's own hook comes last, when the controls are back to building.
void RunControls::close() {
    page.worktable->world->switchToNormalMode();
    page.stop();
    switchToBuilding();
    page.onAfterStopPlayButtonPressed();
}

// The machine's run must exist by now, since the motor slider stays hidden without one.
void RunControls::switchToPlaying() {
    showBuildButtons(false);
    playModeButtonsGroup->showRunButtons();
    setManualMotorSliderVisible(true);
}

void RunControls::switchToBuilding() {
    // Turns the corner button back here too, because this method is public and can be reached
    // without a press on close.
    startBttn->switchBack();
    playModeButtonsGroup->hideRunButtons();
    showBuildButtons(true);
    setManualMotorSliderVisible(false);
}

void RunControls::showClose() { startBttn->setDefault(1); }

void RunControls::showBuildButtons(bool show) {
    stopBreathing();
    // Stands for all three build buttons: they are created together or not at all.
    if (!themeButton2) return;
    themeButton2->setVisible(show);
    // Both are hidden first. When building, updateUndoRedoState() then brings back those that have
    // a step to take.
    undoButton->setVisible(false);
    redoButton->setVisible(false);
    if (show) updateUndoRedoState();
}

void RunControls::showOrHidePlayModeButtons(bool show) { playModeButtonsGroup->showOrHide(show); }

void RunControls::cancelTouches() { playModeButtonsGroup->cancelTouches(); }

// ---- Day and night ----

void RunControls::onCreateBuildModeThemeButton() {
    // The cast is unchecked, so the layout must hold a Group at this path.
    auto* place = static_cast<Group*>(page.worktable->uiMgr->getChild({"group", "edit-theme"}));
    themeButton2 = newBenchButton(page.scene, place, "day and night", "/buttons/theme2.png",
                                  [this] { page.worktable->onSwitchThemeButtonTouch2(); });
    themeButton2->setScale(page.worktable->barButtonScale(), page.worktable->barButtonScale());
}

// ---- Hand motor ----

void RunControls::onCreateManualMotorSlider() {
    manualMotorSlider = page.add<Slider>(Slider::Params{
        .top = lib::image("/buttons/slider_top.png"),
        .bottom = lib::image("/buttons/slider_base.png"),
        .scaleValue = 2,
        .onMove = [this](Slider& slider) {
            // Maps 0 to 1 onto -1 to 1, with a dead zone around the middle where the motor stands:
            // 0.75 gives 0.5, while 0.52 gives 0.04 and counts as 0.
            double m = 2 * slider.getSliderValue() - 1;
            MachineRun* run = page.worktable->machineMgr->run();
            // Without a run the move has no effect.
            if (run) run->controlManualMotorJoint(std::abs(m) <= 0.05 ? 0 : m);
        }});
    manualMotorSlider->name = "motor";
    manualMotorSlider->setPosition(screen::R - manualMotorSlider->contentWidth() / 2 - 200, screen::B - 200);
    manualMotorSlider->setSliderValue(0.5, true);
    manualMotorSlider->setVisible(false);
}

void RunControls::setManualMotorSliderVisible(bool value) {
    const MachineRun* run = page.worktable->machineMgr->run();
    // Asking for the slider is not enough: there must be a run, and it must have the mark of a
    // manual motor.
    manualMotorSlider->setVisible(value && run && run->getPrevManualMotorJointMark());
    if (manualMotorSlider->isVisible()) manualMotorSlider->setSliderValue(0.5);  // stands still
}

// ---- Undo and redo ----

void RunControls::onCreateUndoRedoButton() {
    PsdUiManager& uiMgr = *page.worktable->uiMgr;
    MachineManager& machine = *page.worktable->machineMgr;
    // The lambdas below keep this raw pointer, so the manager must hold on to the same log for as
    // long as the buttons can be pressed.
    UndoRedo* log = machine.undoRedo.get();
    auto create = [&](const char* name, std::function<void()> step) {
        return newBenchButton(page.scene, static_cast<Group*>(uiMgr.getChild({"group", name})), name,
                              "/buttons/undo.png", [this, &machine, step = std::move(step)] {
                                  // A press during a drag is dropped, as a step could change the
                                  // machine under the part that is being dragged.
                                  if (machine.isDragging()) return;
                                  step();
                                  updateUndoRedoState();
                              });
    };
    undoButton = create("undo", [log] {
        // The name is read before the step, since undo moves on to another action. Redo reads it
        // afterwards: with A and B done, undo reports B, and so does the redo that follows.
        const std::string name = log->getCurrentActionName();
        platform::log(log->undo() ? "Undo: " + name : "Nothing to undo.");
    });
    const double size = page.worktable->barButtonScale();
    undoButton->setScale(size, size);
    redoButton = create("redo", [log] {
        platform::log(log->redo() ? "Redo: " + log->getCurrentActionName() : "Nothing to redo.");
    });
    // The picture is the one for undo; the negative x scale mirrors it.
    redoButton->setScale(-size, size);

    // Every step first brings back the view in which it was made.
    log->listen<UndoRedo::EventCreateAction>(this, [this, log] {
        WorldView* world = page.worktable->world.get();
        // The view is captured when the action is created, not when the step runs, so undo and
        // redo both return to the same one.
        auto show = [world, view = world->view()] { world->transitionWorkGroupBeforeUndoRedo(view); };
        log->addDoMethod(UndoRedo::viewBefore, show);
        log->addUndoMethod(UndoRedo::viewBefore, show);
    });
    // And last come the skins, as they are seen on this tab: some parts are new.
    log->listen<UndoRedo::EventBeforeCommitAction>(this, [this, log] {
        auto reset = [this] { resetViewAfterUndoRedo(); };
        log->addDoMethod(UndoRedo::viewAfter, reset);
        log->addUndoMethod(UndoRedo::viewAfter, reset);
    });
    // Commits and presses on the two buttons both refresh them; the direct call below sets their
    // first state.
    log->listen<UndoRedo::EventCommitAction>(this, [this] { updateUndoRedoState(); });
    updateUndoRedoState();
}

void RunControls::resetViewAfterUndoRedo() {
    MachineManager& machine = *page.worktable->machineMgr;
    // Read before the skins are switched, so that the same part can be selected again at the end.
    parts::Base* selected = machine.getCurrentActiveTarget();
    if (page.worktable->checkIsSkinTabVisible()) machine.showSkin();
    else machine.hideSkin();
    if (selected) machine.selectTargetTool(selected);  // stays so
}

// Needs both buttons, so it may be called only on a freely built page.
void RunControls::updateUndoRedoState() {
    const UndoRedo& log = *page.worktable->machineMgr->undoRedo;
    undoButton->setVisible(log.hasUndo());
    redoButton->setVisible(log.hasRedo());
}

}  // namespace app
