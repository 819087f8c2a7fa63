#include "app/ui/scene_build/cutting/cut_page.h"

#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/screen.h"

namespace app {

using platform::DisplayObject;
using platform::Point;
using platform::Ref;

namespace {

Ref<MaterialPicker> newPicker(MyScene& scene) {
    auto picker = platform::make<MaterialPicker>(scene.transMgr, materialList());
    picker->initialize();
    return picker;
}

// The part that an outline becomes, where that was drawn.
Ref<DisplayObject> cutPart(const lib::Poly& outline, const CutMaterial& material) {
    PartRecord record = material.row;
    record.script = "polygon";
    platform::Json vertices = platform::Json::array();
    for (Point p : outline.vertices()) vertices.insert(vertices.end(), {p.x, p.y});
    record.more["vertices"] = vertices;
    Ref<parts::Base> part = parts::createPart(record, {});
    if (part) part->setPosition(outline.getBounds().centre());
    return part;
}

}  // namespace

CutPage::CutPage(MyScene& scene) : BaseCutPage(scene, newPicker(scene)) {
    name = "cut page";
    createStates();
}

void CutPage::createStates() {
    auto end = [this] {
        doEvent("hide");
        leave();
        clearTargetGroup();
    };
    BaseCutPage::createStates({
        {"show", {"Daemon"}, "Ready", [this] { show(); }},
        {"hide", {"Ready", "Complete", "CutMode"}, "Daemon", [this] {
            hide();
            forgetPieces();
        }},
        {"startCut", {"Daemon", "Ready"}, "CutMode", [this] { startCut(); }},
        {"addCut", {"Complete"}, "AddCutMode", [this] { startCut(); }},
        {"cancelCut", {"CutMode"}, "Ready", [this] {
            hide([this] {
                showTarget(addButton);
                showTarget(closeButton);
            });
            raisePieces(false);
            for (CutoffObject* piece : cutoffs()) piece->showAllWhenNotCovered();
        }},
        {"cutComplete", {"CutMode", "AddCutMode"}, "Complete", end},
        {"cancelAddCut", {"AddCutMode"}, "Complete", end},
    });
}

void CutPage::setTargetGroup(Ref<CustomGroup> group) {
    pieces = std::move(group);
    insert(pieces);
}

void CutPage::startCut() {
    createCutPaper(materialPicker->getCurrent());
    show();
    for (const Control* each : {&addButton, &completeButton, &closeButton, &helpButton, &deleteButton})
        hideTarget(*each);
    raisePieces(true);
    for (CutoffObject* piece : cutoffs()) {
        piece->showContourWhenCovered();
        piece->shadowReset();
    }
}

void CutPage::leave() { slideBlocked(bkg, false); }

Ref<FreeCut> CutPage::onCreateFreeCut(const CutMaterial& material) {
    return platform::make<FreeCut>(ctx.transMgr, material, lib::screen::RW, lib::screen::RH, cutPart);
}

void CutPage::onCutComplete(DisplayObject* piece) {
    Ref<DisplayObject> kept(piece);
    checkCovered();
    doEvent("cutComplete");
    closeButton.object->setVisible(true);
    completeButton.object->setVisible(true);
    currentPiece = piece;
    BaseCutPage::Complete event{piece};
    dispatchToAll(event);
}

// ---- Buttons ----

void CutPage::onClose() {
    doEvent("hide");
    leave();
    clearTargetGroup();
    Close event;
    dispatchToAll(event);
}

void CutPage::onConfirm() {
    doEvent("hide");
    leave();
    BaseCutPage::Complete event{pieces.get()};
    dispatchToAll(event);
    if (!pieces) return;
    if (Ref<CustomGroup> copy = cloneTargetGroup(pieces)) {
        BaseCutPage::Complete second{copy, true};
        dispatchToAll(second);
    }
}

void CutPage::onAdd() {
    if (state() == "Ready") doEvent("startCut");
    else if (state() == "Complete") doEvent("addCut");
}

void CutPage::onCancel() {
    if (state() == "AddCutMode") doEvent("cancelAddCut");
    if (state() != "CutMode") return;
    doEvent("hide");
    hideTarget(bkg);
    Close event;
    dispatchToAll(event);
    clearTargetGroup();
}

}  // namespace app
