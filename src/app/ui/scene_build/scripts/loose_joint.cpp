#include "app/ui/scene_build/scripts/loose_joint.h"

#include "app/ui/scene_build/records/materials.h"
#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {
using platform::DisplayObject;
using platform::Joint;
using platform::Point;
using platform::Ref;

namespace {

constexpr double dotSize = 16;      // of a pin in a run
constexpr double dotMargin = 2;     // that its effect leaves around it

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
        paintDot(pins->color().value_or(platform::Color{1, 1, 1, 1}), pins->outlineColor());
}

void LooseJoint::paintDot(platform::Color color, const std::optional<platform::Color>& outline) {
    if (!editingLook) return;
    drawnView->fill().color = color;
    auto* effect = drawnView->fill().effect();
    if (!effect || !outline) return;
    // The effect fades the ring as much as what it surrounds, which is nearly clear. The ring is what one sees of a
    // pin.
    const float fading = std::max(color.a, 0.01f);
    effect->set("outlineColor", {outline->r / fading, outline->g / fading, outline->b / fading, outline->a / fading});
}

void LooseJoint::onRunningView() {
    editingLook = Look{drawnView->fill(), drawnView->xScale(), drawnView->yScale()};
    const double size = dotSize + 2 * dotMargin;
    drawnView->setScale(size / drawnView->width(), size / drawnView->height());
    drawnView->fill().setColor({1, 1, 1, 1});
    if (auto* effect = drawnView->fill().setEffect("sd_circle")) {
        image::setShapeSize(*effect, {size, size}, {1, 1});
        effect->set("outlineWidth", 3);
    }
    paintDot({1, 1, 1, 1}, platform::Color{1, 1, 1, 1});
}

void LooseJoint::onEditingView() {
    if (!editingLook) return;
    drawnView->fill() = editingLook->fill;
    drawnView->setScale(editingLook->xScale, editingLook->yScale);
    editingLook.reset();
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
