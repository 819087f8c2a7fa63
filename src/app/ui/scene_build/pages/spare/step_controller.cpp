/*
 * Leads from DRAW to ATTACH and back, and keeps the buttons in line with a StepControl. The step
 * buttons go through change(), which moves the control at once, blocks touches and slides the
 * buttons out; a timer then slides them in and calls onStep(). next() and setCurrentStep() reach
 * onStep() without a slide. onStep() decides what is visible and calls the page's preparations.
 * Timers and slides work on this object, so onRemove() cancels them.
 */
#include "app/ui/scene_build/pages/spare/step_controller.h"

#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/bench_button.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"

namespace app {

using platform::Field;
using platform::Point;
namespace screen = lib::screen;

namespace {

constexpr double margin = 34;  // between a corner button and the edges
// Longer than the 300 of a slide, so the buttons are out for another 100 before they return.
constexpr double swapTime = 400;

}  // namespace

// The parameter page is moved from here, so the lambdas read the member through this->page.
StepController::StepController(MyScene& scene, Page page) : scene(scene), page(std::move(page)) {
    go = addButton(this, "confirm", "/scene/common/confirm.png", [this] {
        lib::cancelAllTouchEvent(this->scene.view());
        if (this->page.onFinish) this->page.onFinish();
    });
    triggerParent = add<platform::Group>();
    back = addButton(triggerParent, "leave", "/scene/common/back1.png", [this] {
        if (this->page.onHomeBack) this->page.onHomeBack();
    });
    backstep = addButton(this, "step back", "/scene/common/back1.png", [this] { change(&lib::StepControl::backward); });
    nextstep = addButton(this, "step on", "/scene/common/next.png", [this] { change(&lib::StepControl::forward); });

    const Point size{back->defaultImage->width(), back->defaultImage->height()};
    const double y = screen::T + margin + size.y / 2;
    backstep->setPosition(screen::L + margin + size.x / 2, y);
    nextstep->setPosition(screen::R - margin - size.x / 2, y);
    // Both share one place, as they are never wanted together: nextstep belongs to DRAW, go to
    // ATTACH.
    go->setPosition(nextstep->position());
    for (const Button& each : {go, backstep, nextstep}) each->setVisible(false);
    // Comes after the positions are set, because the arrow takes its place from backstep.
    createBackTrigger(size);
    setCanGoToNextStep(false);
}

StepController::~StepController() = default;

void StepController::onRemove() {
    if (leftTopDetector) leftTopDetector->removeSelf();
    timerMgr.cancelAll();
    transMgr.cancelAll();
    // The timer that would have lifted the block was cancelled above, so it is lifted here.
    blocker.reset();
}

StepController::Button StepController::addButton(platform::Group* parent, const char* name, const char* picture,
                                                 std::function<void()> onRelease) {
    return newBenchButton(scene, parent, name, picture, std::move(onRelease));
}

void StepController::createBackTrigger(Point size) {
    // Just out of sight: a button 100 high has its middle 60 above the edge, and its lower side 10
    // above it.
    const Point shown = backstep->position(), hidden{shown.x, screen::T - 0.6 * size.y};
    backTrigger = addLeftTopHiddenTrigger(transMgr, {triggerParent, back, shown, hidden, scene.tapSound()});
    backTrigger->trigger()->name = "arrow";
    backTrigger->hideNow();
    leftTopDetector = addScreenHiddenDetect({back.get(), backTrigger->trigger()}, [this] { backTrigger->hide(); });
}

// ---- Steps ----

void StepController::next() {
    control.forward();
    onStep();
}

void StepController::setCurrentStep(int value, bool isShown) {
    // Without isShown the control is already at the new step, while isTargetStep() still answers
    // for the old one until onStep() runs.
    control.setStep(value);
    if (isShown) onStep();
}

// The buttons slide out, and those of the new step slide in.
void StepController::change(void (lib::StepControl::*move)()) {
    (control.*move)();
    step = control.getStep();
    // Holds until the callback below, so that no second press can start another change during the
    // slide.
    stopTouch(true);
    lib::cancelAllTouchEvent(scene.view());
    swapShow([this] {
        stopTouch(false);
        onStep();
    });
}

void StepController::onStep() {
    // Must be first, since setCanGoToNextStep() chooses its button by step.
    step = control.getStep();
    setCanGoToNextStep(control.canForward());
    backstep->setVisible(control.canBackward());
    triggerParent->setVisible(step == DRAW);
    if (step == DRAW) {
        go->setVisible(false);
        backTrigger->hide();
        if (page.prepareToDraw) page.prepareToDraw();
    } else if (page.prepareToAttach) {
        // Shows go once the page is ready. The callback keeps a plain pointer to this controller,
        // so the page must not call it after the controller is gone.
        page.prepareToAttach([this] { setCanGoToNextStep(true); });
    }
}

// Opens the way on from the present step: nextstep in DRAW, go in ATTACH.
void StepController::setCanGoToNextStep(bool value) {
    nextstep->setVisible(step == DRAW && value);
    if (step == ATTACH) go->setVisible(value);
}

// False throughout ATTACH, even when go can be pressed.
bool StepController::checkNextStep() const { return nextstep->isVisible(); }

// The block lasts as long as the cover exists. A second true merely replaces the cover, so blocks
// don't add up and one false ends them.
void StepController::stopTouch(bool value) { blocker = value ? std::make_unique<lib::ScreenCover>() : nullptr; }

// ---- Slides ----

void StepController::slide(bool isIn, double delay) {
    // Far enough to clear the edge: with a width of 100 the way is 168, so a button on the right
    // goes from 84 inside the edge to 84 outside.
    const double width = nextstep->defaultImage->width(), way = width + 2 * margin;
    struct Way {
        platform::DisplayObject* object;
        Field field;
        double shown, hidden;
    };
    const double right = screen::R - margin - width / 2, left = screen::L + margin + width / 2;
    for (const Way& each : {Way{go, Field::x, right, right + way}, Way{nextstep, Field::x, right, right + way},
                            Way{backstep, Field::x, left, left - way}, Way{triggerParent, Field::y, 0, -way}}) {
        lib::Slide how{{{each.field, isIn ? each.shown : each.hidden}}, &transMgr, {.time = 300, .delay = delay}};
        if (isIn) lib::objectTransIn(each.object, how);
        else lib::objectTransOut(each.object, how);
    }
}

void StepController::hide() { slide(false, 0); }
void StepController::show(double delay) { slide(true, delay); }

void StepController::swapShow(std::function<void()> then) {
    hide();
    timerMgr.setTimeout(swapTime, [this, then = std::move(then)] {
        // The callback runs as the slide in begins, not when it has ended.
        show();
        if (then) then();
    });
}

}  // namespace app
