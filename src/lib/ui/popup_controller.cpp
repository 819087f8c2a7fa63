/*
 * Moves a popup's panel in and out and fades its background, behind a shield that stops touches
 * meanwhile. `transforms` links the two ways: it holds the closed place and scale, which an
 * opening may replace, and the open scale read from the panel at construction. An opening drops
 * the shield when its movement completes. A close leaves it up, so a popup that is to be used
 * again needs resetTransforms() first.
 */
#include "lib/ui/popup_controller.h"

#include "lib/screen.h"
#include "lib/system/touch_blocker.h"
#include "lib/system/transition_manager.h"
#include "platform/input/touch.h"

namespace lib {

using platform::Field;
using platform::FieldTarget;
namespace ease = platform::ease;

namespace {

constexpr double openTime = 250;
constexpr double closeTime = 250;
constexpr double fadeTime = 220;  // it has vanished a little before it is removed

}  // namespace

// The panel must already stand as it should when open, for its position and scale are read here.
// Until an opening says otherwise, it grows from 0.01 of its size at that same position.
PopupController::PopupController(TransitionManager& transMgr, platform::Group* popup, platform::DisplayObject* panel,
                                 std::function<void()> onShown)
    : transforms{panel->x(), panel->y(), 0.01, 0.01, panel->xScale(), panel->yScale()},
      transMgr(transMgr),
      group(popup),
      panel(panel),
      whenShown(std::move(onShown)) {}

platform::DisplayObject* PopupController::background() const { return group ? group->child(0) : nullptr; }

void PopupController::stopReceiveTouchEvent(bool on) {
    if (!group) return;
    // The shield is made on first use and then kept; switching it off before that does nothing.
    if (!topBlocker) {
        if (!on) return;
        topBlocker = group->add<platform::Rect>(screen::widestSide(), screen::widestSide());
        // It is not drawn, and takes touches only while it is hit-testable.
        topBlocker->setVisible(false);
        addTouchBlocker(topBlocker);
    }
    topBlocker->setHitTestable(on);
    if (!on) return;
    platform::touches().letGoOfAll();  // another finger may still hold a button that lies beneath
    topBlocker->setPosition(group->contentToLocal({screen::CX, screen::CY}));
    // Children may have been added since the last time, and the shield must lie above them.
    topBlocker->toFront();
}

void PopupController::shown(const std::function<void()>& callback) {
    // The shield goes first: a callback may start a close, which raises it again, and dropping it
    // afterwards would undo that.
    stopReceiveTouchEvent(false);
    if (whenShown) whenShown();
    if (callback) callback();
}

void PopupController::popup(PopupOpening opening) {
    // When the panel or the group is gone, nothing moves and the callback is not called.
    if (!panel || !group) return;
    stopReceiveTouchEvent(true);
    double x = opening.x.value_or(transforms.x), y = opening.y.value_or(transforms.y);
    double xScale = opening.scale.value_or(transforms.xScale), yScale = opening.scale.value_or(transforms.yScale);
    transMgr.addFrom(panel.get(),
                     {{Field::alpha, 0},
                      {Field::x, x},
                      {Field::y, y},
                      {Field::xScale, xScale},
                      {Field::yScale, yScale}},
                     {.time = opening.time,
                      .easing = opening.easing ? opening.easing : ease::linear,
                      .onComplete = [this, callback = opening.callback] { shown(callback); }});
    transMgr.addFrom(background(), {{Field::alpha, 0}}, {.time = openTime});
    // An opening from x 100, y 200 and scale 0.1 is stored, and the close returns there. With x
    // 100 alone, the panel comes from there but closes to the place stored before.
    if (!opening.x || !opening.y || !opening.scale) return;
    transforms.x = x;
    transforms.y = y;
    transforms.xScale = transforms.yScale = *opening.scale;
}

void PopupController::moveIn(PopupOpening opening) {
    if (!panel || !group) return;
    stopReceiveTouchEvent(true);
    // Scale and alpha of the panel are left alone, so it must already have its open size.
    transMgr.addFrom(panel.get(),
                     {{Field::x, opening.x.value_or(transforms.x)}, {Field::y, opening.y.value_or(transforms.y)}},
                     {.time = opening.time,
                      .easing = opening.easing ? opening.easing : ease::outElastic,
                      .onComplete = [this, callback = opening.callback] { shown(callback); }});
    transMgr.addFrom(background(), {{Field::alpha, 0}}, {.time = opening.time});
}

void PopupController::onClose(std::function<void()> callback, platform::Easing easing) {
    if (!panel || !group) return;
    stopReceiveTouchEvent(true);
    // The callback hangs on this movement, the longest of the three: the fades end at 220 ms, this
    // one at 250, so the popup is invisible by the time it is called.
    transMgr.add(panel.get(),
                 {{Field::x, transforms.x},
                  {Field::y, transforms.y},
                  {Field::xScale, transforms.xScale},
                  {Field::yScale, transforms.yScale}},
                 {.time = closeTime, .easing = easing ? easing : ease::linear, .onComplete = std::move(callback)});
    transMgr.add(panel.get(), {{Field::alpha, 0}}, {.time = fadeTime, .easing = ease::inCirc});
    transMgr.add(background(), {{Field::alpha, 0}}, {.time = fadeTime});
}

void PopupController::resetTransforms() {
    if (!panel || !group) return;
    stopReceiveTouchEvent(false);
    // A close leaves the panel tiny and both parts transparent; the next opening needs the open
    // values back as its goal.
    panel->setScale(transforms.initScaleX, transforms.initScaleY);
    panel->setAlpha(1);
    background()->setAlpha(1);
}

}  // namespace lib
