/*
 * Builds a popup from a dimming veil and a centred panel, and leaves its movement to the
 * controller. The veil must be the group's first child, because the controller fades that child as
 * the background. Closing plays the movement first and removes the popup when it completes.
 */
#include "lib/ui/popup.h"

#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"

namespace lib {

using platform::Group;
using platform::Rect;
using platform::Ref;

namespace {

Ref<Group> addPanel(Group* popup, double scale) {
    auto panel = popup->add<Group>();
    panel->setPosition(screen::CX, screen::CY);
    panel->setScale(scale, scale);
    return panel;
}

}  // namespace

Ref<Rect> addVeil(Group* group, double dimming) {
    platform::touches().letGoOfAll();  // or a button that another finger holds would still act, from beneath
    auto veil = group->add<Rect>(screen::CX, screen::CY, screen::widestSide(), screen::widestSide());
    veil->setFillColor({0.2f, 0.2f, 0.2f, static_cast<float>(dimming)});
    addTouchBlocker(veil);
    addTapBlocker(veil);
    return veil;
}

Popup::Popup(PopupOptions options)
    : transMgr(options.transMgr ? *options.transMgr : own),
      veil(addVeil(this, options.dimming)),
      selectGroup(addPanel(this, options.scale)),
      controller(transMgr, this, selectGroup.get(), std::move(options.onShown)) {}

// Giving x, y and scale together makes the controller remember the place for closing.
void Popup::popupFrom(platform::Point place) { popup({place.x, place.y, controller.transforms.xScale}); }

void Popup::close(std::function<void()> then) {
    controller.onClose([this, then = std::move(then)] {
        // removeSelf() may let go of the last other reference; this one keeps the popup until
        // `then` has run.
        Ref<Popup> kept(this);
        removeSelf();
        if (then) then();
    });
}

}  // namespace lib
