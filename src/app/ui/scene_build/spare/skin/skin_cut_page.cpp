#include "app/ui/scene_build/spare/skin/skin_cut_page.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/spare/skin/textures_list.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/ui/component/pinch_zoom_rotate2.h"

namespace app::skin {

using platform::DisplayObject;
using platform::Group;
using platform::Point;
using platform::Ref;
namespace screen = lib::screen;

namespace {

const std::string folder = "assets/images/scene/work_bench/cut_page/";

lib::PickerView::Params scrollingColumn() {
    lib::PickerView::Params params;
    params.doNotUseComponent = true;
    return params;
}

}  // namespace

// ---- Papers ----

MaterialPicker::MaterialPicker(lib::TransitionManager& transMgr, std::vector<CutMaterial>& papers)
    : app::MaterialPicker(transMgr, papers, scrollingColumn()) {}

Ref<DisplayObject> MaterialPicker::onThumbnail(CutMaterial& paper) {
    std::string file = paper.texture;
    if (const std::size_t large = file.find("large"); large != std::string::npos) file.replace(large, 5, "thumbnail");
    if (!image::getImageInfo(file)) return nullptr;
    Ref<platform::Rect> picture = image::newImageRect(file);
    picture->setY(-windowLift);
    return picture;
}

FreeCut::FreeCut(lib::TransitionManager& transMgr, const CutMaterial& paper, double width, double height)
    : app::FreeCut(transMgr, paper, width, height,
                   [](const lib::Poly& outline, const CutMaterial& material) -> Ref<DisplayObject> {
                       try {
                           return platform::make<CutoffObject>(outline, material.textureOrDefault());
                       } catch (const std::exception&) {
                           return nullptr;  // an outline that can't be filled
                       }
                   }) {}

// ---- The page ----

CutPage::CutPage(MyScene& scene) : BaseCutPage(scene, platform::make<MaterialPicker>(scene.transMgr, texturesList())) {
    name = "skin cut page";
    createTabs();
    createStates();
}

void CutPage::createTabs() {
    constexpr double size = 0.75, overlap = 12, stepDown = 16;
    auto group = add<Group>();
    lib::TapControl::Params params;
    double left = 0;
    for (const char* tabName : {"material", "draw"}) {
        auto tab = group->add<Group>();
        tab->name = tabName;
        tab->insert(image::newImageRect(folder + "tab_default.png"));
        tab->insert(image::newImageRect(folder + "tab.png"));
        tab->insert(image::newImageRect(folder + tabName + ".png"));
        tab->setScale(size, size);
        const double width = tab->contentWidth();
        tab->setX(left + width / 2);
        left += width - overlap;
        params.tabs.push_back(tab);
    }
    lib::centeringDisplayGroup(group);
    const double height = group->contentHeight();
    tabGroup = {group, {screen::CX, screen::T + 0.5 * height - 20}, {screen::CX, screen::T - 0.7 * height}};
    group->setPosition(tabGroup.hidePos);

    auto lookOf = [stepDown](DisplayObject* tab, bool isChosen) {
        auto* look = static_cast<Group*>(tab);
        look->child(0)->setVisible(!isChosen);
        look->child(1)->setVisible(isChosen);
        look->setY(isChosen ? stepDown : 0);
    };
    params.onTriggered = [this, lookOf](DisplayObject* tab, DisplayObject* previous, bool isFake) {
        lookOf(tab, true);
        if (isFake || tab == previous) return true;
        ctx.sndMgr->tap();
        doEvent(tab->name == "draw" ? "toColorMode" : "toCutMode");
        return true;
    };
    params.otherTabsCall = [lookOf](DisplayObject* tab, DisplayObject*) { lookOf(tab, false); };
    lib::Component::add<lib::TapControl>(group, std::move(params));
    selectTab(0);
}

void CutPage::selectTab(std::size_t number) {
    auto* group = static_cast<Group*>(tabGroup.object.get());
    lib::Component::get<lib::TapControl>(group)->selectTab(group->child(static_cast<int>(number)));
}

void CutPage::createStates() {
    BaseCutPage::createStates({
        {"hide", {"Ready", "Complete", "CutMode", "ColorMode"}, "Daemon", [this] {
            hide();
            if (pieces) pieces->setDraggable(this, {});
            forgetPieces();
        }},
        {"cutComplete", {"CutMode", "AddCutMode"}, "Complete", [this] { arrange(); }},
        {"cancelAddCut", {"AddCutMode"}, "Complete", [this] { arrange(); }},
        {"toColorMode", {"Complete", "Daemon"}, "ColorMode", [this] { toColorMode(); }},
        {"toCutMode", {"ColorMode"}, "Complete", [this] { toCutMode(); }},
    });
}

void CutPage::hide(Callback onHidden) {
    hideTarget(tabGroup);
    BaseCutPage::hide(std::move(onHidden));
}

void CutPage::setTargetGroup(Ref<CustomGroup> group, GiveBack back) {
    pieces = std::move(group);
    giveBack = std::move(back);
    if (!giveBack) return insert(pieces);
    lib::changeParent(pieces, this);
    for (CutoffObject* piece : cutoffs()) {
        addPinchAndZoomComponent(piece);
        piece->createOutline();
    }
    slideBlocked(bkg, true);
    selectTab(1);
}

void CutPage::startCut() {
    selectTab(0);
    hideTarget(tabGroup);
    BaseCutPage::startCut();
}

void CutPage::arrange() {
    hide([this] {
        for (const Control* each : {&tabGroup, &addButton, &closeButton, &completeButton, &helpButton})
            showTarget(*each);
    });
    raisePieces(false);
}

void CutPage::toColorMode() {
    for (const Control* each : {&addButton, &closeButton, &helpButton, &deleteButton}) hideTarget(*each);
    showTarget(completeButton);
    showTarget(tabGroup);
    slideBlocked(pickerGroup, true);
    for (CutoffObject* piece : cutoffs()) lib::Component::disable<lib::PinchZoomRotate2>(piece);
    if (pieces)
        pieces->setDraggable(this, [this](CutoffObject* piece, platform::TouchEvent& event) {
            return paintPiece(piece, event);
        });
}

void CutPage::toCutMode() {
    for (const Control* each : {&addButton, &closeButton, &helpButton}) showTarget(*each);
    slideBlocked(pickerGroup, false);
    if (pieces) pieces->setDraggable(this, {});
    for (CutoffObject* piece : cutoffs()) piece->showAllWhenNotCovered();
}

bool CutPage::paintPiece(CutoffObject* piece, platform::TouchEvent& event) {
    if (event.phase != platform::TouchPhase::began || !piece->shapeContains(event.x, event.y)) return false;
    piece->changeMaterial(materialPicker->getCurrent().texture);
    return true;
}

Ref<app::FreeCut> CutPage::onCreateFreeCut(const CutMaterial& paper) {
    return platform::make<FreeCut>(ctx.transMgr, paper, screen::RW, screen::RH);
}

void CutPage::onCutComplete(DisplayObject* made) {
    auto* piece = static_cast<CutoffObject*>(made);
    addPinchAndZoomComponent(piece);
    if (pieces) pieces->addCutoff(piece);
    BaseCutPage::onCutComplete(piece);
}

// ---- Buttons ----

void CutPage::leave() {
    slideBlocked(bkg, false);
    if (!giveBack) return clearTargetGroup();
    pieces->centering();
    std::exchange(giveBack, {})(std::exchange(pieces, nullptr));
}

void CutPage::onClose() {
    doEvent("hide");
    leave();
    Close event;
    dispatchToAll(event);
}

void CutPage::onCancel() {
    if (state() == "AddCutMode") doEvent("cancelAddCut");
    else if (state() == "CutMode") onClose();
}

void CutPage::onConfirm() {
    if (!pieces) return;
    doEvent("hide");
    Ref<DisplayObject> part = giveBack ? nullptr : createPolygonSkin();
    leave();
    if (!part) return;
    BaseCutPage::Complete event{part};
    dispatchToAll(event);
}

// Where the pieces lie now.
Ref<DisplayObject> CutPage::createPolygonSkin() {
    pieces->centering();
    PartRecord record;
    record.script = "poly_skin";
    record.name = "assets/levels/export/skins/skin.json";
    record.more["skinData"] = pieces->toData();
    Ref<parts::Base> part = parts::createPart(record, {});
    if (part) part->setPosition(pieces->localToContent({}));
    return part;
}

}  // namespace app::skin
