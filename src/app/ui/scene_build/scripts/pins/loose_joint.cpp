#include "app/ui/scene_build/scripts/pins/loose_joint.h"

#include "app/ui/scene_build/records/materials.h"
#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {
using platform::DisplayObject;
using platform::Joint;
using platform::Point;
using platform::Ref;

namespace {

void resize(DisplayObject* object, double factor) {  // mirrored ones stay mirrored
    object->setScale(std::copysign(factor, object->xScale()), std::copysign(factor, object->yScale()));
}

}  // namespace

void LooseJoint::initialize(const PartRecord& info, const PartOptions& options) {
    Base::initialize(info, options);
    readSprites();
    addEnd(this, view);
    onNotPined();
}

void LooseJoint::readSprites() {
    body = &need<DisplayObject>(sprite("body"), "body");
    view = &need<DisplayObject>(sprite("view"), "view");
    GodotSprite* anchor = sprite("anchor");
    jointAnchor = anchor ? anchor->view.get() : body;
    auto* group = dynamic_cast<platform::Group*>(view);
    drawnView = &need<platform::Shape>(group ? group->child(0) : view, "view that can be drawn");
    placeOfDrawn = drawnView->position();
}

Point LooseJoint::getWH() const { return {body->width() * body->xScale(), body->height() * body->yScale()}; }

// ---- Looks ----

void LooseJoint::onPined() {
    body->setVisible(false);
    body->setHitTestable(true);
    resize(body, 0.5);
    view->setVisible(true);
}

void LooseJoint::onNotPined() {
    body->setVisible(true);
    resize(body, 1);
    view->setVisible(false);
}

void LooseJoint::onSelected() {
    onNotPined();
    Base::onSelected();
}

void LooseJoint::onDeselected() {
    Base::onDeselected();
    if (isPinned()) onPined();
}

void LooseJoint::onCourseMode() { onPined(); }

void LooseJoint::onSavedView() { resize(view, 0.5); }
void LooseJoint::onAfterSavedView() { resize(view, 1); }

void LooseJoint::changeTheme(const Theme& theme) {
    if (const PartParams* pins = theme.find("allPin"))
        dot.paint(pins->color().value_or(platform::Color{1, 1, 1, 1}), pins->outlineColor());
}

void LooseJoint::onRunningView() {
    dot.show(*drawnView);
    if (drawnView != view) drawnView->setPosition(0, 0);
}

void LooseJoint::onEditingView() {
    dot.restore();
    if (drawnView != view) drawnView->setPosition(placeOfDrawn);
}

// ---- In a run ----

void LooseJoint::start(IMachine& machine) {
    Base::start(machine);
    view->setVisible(true);
    body->setVisible(false);
    onRunningView();
}

void LooseJoint::stop(bool noDetector) {
    onEditingView();
    Base::stop(noDetector);
    if (isPinned()) onPined();
    else onNotPined();
}

Point LooseJoint::pointOf(const DisplayObject* object) const {
    return parent()->contentToLocal(object->localToContent({0, 0}));
}

void LooseJoint::create(IMachine& machine) {
    Base::create(machine);
    Point at = pointOf(jointAnchor);
    joinHits(machine, findHits(at), at);
}

void LooseJoint::joinHits(IMachine& machine, const std::vector<DisplayObject*>& hits, Point at) {
    if (hits.empty()) return rest();
    bool isAlone = hits.size() == 1;
    machine.addJoint(createJoint(isAlone ? machine.worldOrigin() : hits[1], hits[0], at), this);
    if (!isAlone) machine.dealWithConnectedObjects(hits[0], hits[1]);
    stickTo(machine, hits[0], at);
}

void LooseJoint::rest() {
    if (view->body()) view->body()->setType(platform::BodyType::fixed);
    view->setVisible(false);
}

Ref<Joint> LooseJoint::createJoint(DisplayObject* a, DisplayObject* b, Point at) {
    changeTargetBodyType(a);
    changeTargetBodyType(b);
    return platform::physics().pivot(a, b, at.x, at.y);
}

}  // namespace app::parts
