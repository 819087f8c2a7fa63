#include "app/ui/scene_build/cutting/cut_page.h"

#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/screen.h"

namespace app {

using platform::DisplayObject;
using platform::Point;
using platform::Ref;

namespace {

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

CutPage::CutPage(MyScene& scene) : BaseCutPage(scene, platform::make<MaterialPicker>(scene.transMgr, materialList())) {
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
        {"hide", {"Ready", "Complete", "CutMode"}, "Daemon", [this] {
            hide();
            forgetPieces();
        }},
        {"cutComplete", {"CutMode", "AddCutMode"}, "Complete", end},
        {"cancelAddCut", {"AddCutMode"}, "Complete", end},
    });
}

void CutPage::setTargetGroup(Ref<CustomGroup> group) {
    pieces = std::move(group);
    insert(pieces);
}

void CutPage::leave() { slideBlocked(bkg, false); }

Ref<FreeCut> CutPage::onCreateFreeCut(const CutMaterial& material) {
    return platform::make<FreeCut>(ctx.transMgr, material, lib::screen::RW, lib::screen::RH, cutPart);
}

void CutPage::onCutComplete(DisplayObject* piece) {
    Ref<DisplayObject> kept(piece);
    BaseCutPage::onCutComplete(piece);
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
