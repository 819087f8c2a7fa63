#include "app/ui/scene_build/cutting/base_cut_page.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/ui/helper/bench_button.h"
#include "app/ui/scene_build/sound_manager.h"
#include "lib/collections/helper.h"
#include "lib/game/statemachine/simple_statemachine.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"
#include "lib/ui/component/pinch_zoom_rotate2.h"

namespace app {

using platform::Bounds;
using platform::Field;
using platform::Point;
using platform::Ref;
namespace screen = lib::screen;

namespace {

const std::string folder = "/scene/work_bench/cut_page/";
const platform::Color ink{0x25 / 255.0f, 0x31 / 255.0f, 0x5f / 255.0f, 1};

}  // namespace

// ---- Controls ----

BaseCutPage::BaseCutPage(MyScene& scene, Ref<MaterialPicker> picker) : ctx(scene), materialPicker(std::move(picker)) {
    auto ground = add<platform::Rect>(screen::RW, screen::RH);
    ground->setFillColor(ink);  // seen through every cut
    lib::addTouchBlocker(ground);
    lib::addTapBlocker(ground);
    bkg = {ground, {screen::CX, screen::CY}, {screen::L - 0.51 * screen::RW, screen::CY}};

    outlinesGroup = add<platform::Group>();
    materialPicker->initialize();
    auto column = add<platform::Group>();
    column->insert(materialPicker);
    pickerGroup = {column, {0, 0}, {-column->contentWidth(), 0}};
    materialPicker->listen<MaterialPicker::SetMaterial>(
        this, [this](MaterialPicker::SetMaterial& event) { changeCurrentPaper(*event.current); });

    createControls();
    for (const Control* each : {&bkg, &pickerGroup, &closeButton, &helpButton, &completeButton, &addButton,
                                &resetButton, &cancelButton, &deleteButton})
        each->object->setPosition(each->hidePos);
    closeButton.object->setVisible(false);
}

BaseCutPage::~BaseCutPage() = default;

void BaseCutPage::createStates(std::vector<Way> ways) {
    auto cancel = [this] {
        hide([this] {
            showTarget(addButton);
            showTarget(closeButton);
        });
        raisePieces(false);
    };
    ways.insert(ways.end(), {{"show", {"Daemon"}, "Ready", [this] { show(); }},
                             {"startCut", {"Daemon", "Ready"}, "CutMode", [this] { startCut(); }},
                             {"addCut", {"Complete"}, "AddCutMode", [this] { startCut(); }},
                             {"cancelCut", {"CutMode"}, "Ready", cancel}});
    std::vector<lib::StateMachine::Event> events;
    std::map<std::string, Callback> actions;
    for (const Way& way : ways) {
        events.push_back({way.event, way.from, way.to});
        actions[way.event] = way.action;
    }
    fsm = lib::simpleStateMachine("Daemon", events, {});
    fsm->addChangeStateListener([actions](const lib::StateEvent& event) {
        if (auto action = actions.find(event.name); action != actions.end()) action->second();
    });
}

void BaseCutPage::onRemove() {
    blocker.reset();
    releasePieces();
    if (BuildSoundManager* manager = sounds()) manager->stopCut();
}

BuildSoundManager* BaseCutPage::sounds() const { return dynamic_cast<BuildSoundManager*>(ctx.sndMgr.get()); }

BaseCutPage::Control BaseCutPage::createButton(const char* name, const char* picture, double size,
                                               Callback onRelease) {
    lib::ui::ButtonOptions options = benchButton(ctx, folder + picture, std::move(onRelease));
    options.virtualTouchRange = {size, size};
    auto button = lib::ui::newButton(options, this);
    button->name = name;
    return {button, {}, {}};
}

void BaseCutPage::createControls() {
    const double L = screen::L, R = screen::R, T = screen::T, B = screen::B, CY = screen::CY;
    auto place = [](Control& control, Point shown, Point hidden) {
        control.initPos = shown;
        control.hidePos = hidden;
    };
    auto bin = image::newImageRect("assets/images" + folder + "delete.png");
    insert(bin);
    deleteButton = {bin, {screen::CX, B - 0.5 * bin->height() + 8}, {screen::CX, B + 0.6 * bin->height()}};

    closeButton = createButton("close cutting", "cut_free_close.png", 180, [this] { onClose(); });
    helpButton = createButton("help cutting", "help.png", 150, [] {});
    completeButton = createButton("confirm cutting", "confirm0.png", 150, [this] { onConfirm(); });
    addButton = createButton("add paper", "add_cut_paper.png", 150, [this] { onAdd(); });
    resetButton = createButton("reset cut", "reset_cut.png", 150, [this] {
        if (!freeCut) return;
        freeCut->resetCut();
        showTarget(pickerGroup);
        slideBlocked(resetButton, false);
    });
    cancelButton = createButton("cancel cut", "cut_free_close.png", 150, [this] { onCancel(); });

    const Point size = image::getImageInfo("assets/images" + folder + "reset_cut.png").value_or(Point{152, 152});
    const double w = size.x, h = size.y;
    place(closeButton, {L + 0.4 * w, T + 0.4 * h}, {L - 0.6 * w, T + 0.4 * h});
    place(helpButton, {R - 0.5 * w, CY + 0.6 * h}, {R + 0.6 * w, CY + 0.6 * h});
    place(completeButton, {R - 0.5 * w, T + 0.5 * h}, {R - 0.5 * w, T - 0.6 * h});
    place(addButton, {R - 0.5 * w, CY - 0.6 * h}, {R + 0.6 * w, CY - 0.6 * h});
    place(resetButton, {L + 0.5 * w, T + 0.5 * h}, {L - 0.6 * w, T + 0.5 * h});
    place(cancelButton, {R - 0.5 * w, T + 0.5 * h}, {R + 0.6 * w, T + 0.5 * h});
}

bool BaseCutPage::showTarget(const Control& control, double time, Callback onDone) {
    return lib::objectTransIn(control.object, {{{Field::x, control.initPos.x}, {Field::y, control.initPos.y}},
                                               &ctx.transMgr,
                                               {.time = time, .onComplete = std::move(onDone)}});
}

bool BaseCutPage::hideTarget(const Control& control, double time, Callback onDone) {
    return lib::objectTransOut(control.object, {{{Field::x, control.hidePos.x}, {Field::y, control.hidePos.y}},
                                                &ctx.transMgr,
                                                {.time = time, .onComplete = std::move(onDone)}});
}

void BaseCutPage::slideBlocked(const Control& control, bool isIn, Callback onDone) {
    blockTouch(true);
    auto arrive = [this, onDone = std::move(onDone)] {
        if (onDone) onDone();
        blockTouch(false);
    };
    const bool slides = isIn ? showTarget(control, 300, arrive) : hideTarget(control, 300, arrive);
    if (!slides) blockTouch(false);
}

void BaseCutPage::blockTouch(bool value) {
    if (!value) blocker.reset();
    else if (!blocker) blocker = std::make_unique<lib::ScreenCover>();
}

void BaseCutPage::show() {
    showTarget(pickerGroup);
    showTarget(bkg);
    if (!freeCut) {
        showTarget(closeButton);
        return;
    }
    freeCut->setDrawable(false);
    slideBlocked(paper, true, [this] {
        if (!freeCut) return;
        freeCut->setDrawable(true);
        freeCut->start();
    });
    showTarget(cancelButton);
}

void BaseCutPage::hide(Callback onHidden) {
    for (const Control* each : {&pickerGroup, &resetButton, &completeButton, &helpButton, &closeButton, &cancelButton,
                                &addButton, &deleteButton})
        hideTarget(*each);
    if (!freeCut) return;
    freeCut->setDrawable(false);
    // From now on it belongs to nobody: a page that is opened again meanwhile gets a new one.
    slideBlocked(paper, false, [sheet = std::exchange(freeCut, nullptr), onHidden = std::move(onHidden)] {
        sheet->clearSelf();
        if (onHidden) onHidden();
    });
    paper = {};
}

// ---- The sheet ----

void BaseCutPage::onAdd() {
    if (state() == "Ready") doEvent("startCut");
    else if (state() == "Complete") doEvent("addCut");
}

void BaseCutPage::startCut() {
    createCutPaper(materialPicker->getCurrent());
    show();
    for (const Control* each : {&addButton, &completeButton, &closeButton, &helpButton, &deleteButton})
        hideTarget(*each);
    raisePieces(true);
}

void BaseCutPage::onCutComplete(platform::DisplayObject* piece) {
    Ref<platform::DisplayObject> kept(piece);
    checkCovered();
    doEvent("cutComplete");
    closeButton.object->setVisible(true);
    completeButton.object->setVisible(true);
    currentPiece = piece;
}

void BaseCutPage::createCutPaper(const CutMaterial& material) {
    if (freeCut && !freeCut->isCompleted()) return;
    removeFreeCut();
    freeCut = onCreateFreeCut(material);
    paper = {freeCut, {screen::CX, screen::CY}, {screen::L - 0.5 * screen::RW, screen::CY}};
    freeCut->setPosition(paper.hidePos);
    insert(1, freeCut);

    auto clearView = [this] {
        hideTarget(pickerGroup);
        showTarget(resetButton);
    };
    freeCut->listen<FreeCut::CutBegan>(this, clearView);
    freeCut->listen<FreeCut::CutMoved>(this, [this, clearView](FreeCut::CutMoved& move) {
        if (BuildSoundManager* manager = sounds()) manager->cut(move.dx * move.dx + move.dy * move.dy);
        clearView();
    });
    freeCut->listen<FreeCut::CutReleased>(this, [this] {
        if (BuildSoundManager* manager = sounds()) manager->stopCut();
    });
    freeCut->listen<FreeCut::CutComplete>(this, [this](FreeCut::CutComplete& event) {
        if (BuildSoundManager* manager = sounds()) manager->cutComplete();
        onCutComplete(event.piece);
    });
}

void BaseCutPage::changeCurrentPaper(const CutMaterial& material) {
    if (freeCut && !freeCut->isCompleted()) freeCut->changeMaterial(material);
}

void BaseCutPage::removeFreeCut() {
    if (freeCut) freeCut->clearSelf();
    freeCut = nullptr;
    paper = {};
}

// ---- Pieces ----

std::vector<CutoffObject*> BaseCutPage::cutoffs() const {
    return pieces ? pieces->cutoffs() : std::vector<CutoffObject*>();
}

void BaseCutPage::releasePieces() {
    for (auto& [piece, state] : held)
        if (state.longPress) state.longPress->cancel();
    held.clear();
}

void BaseCutPage::clearTargetGroup() {
    releasePieces();
    if (pieces) pieces->clearSelf();
    pieces = nullptr;
}

void BaseCutPage::forgetPieces() {
    outlinesGroup->removeChildren();
    for (CutoffObject* piece : cutoffs()) {
        piece->clearOutline();
        piece->shadowReset();
        piece->setAlpha(1);
        stopTimer(piece);
        ctx.transMgr.cancel(piece);
        lib::Component::remove<lib::PinchZoomRotate2>(piece);
    }
}

void BaseCutPage::raisePieces(bool isAboveAll) {
    outlinesGroup->toFront();
    if (pieces && isAboveAll) pieces->toFront();
    else if (pieces) insert(1, pieces);
    outlinesGroup->setVisible(true);
    for (CutoffObject* piece : cutoffs()) {
        if (!isAboveAll) {
            piece->showAllWhenNotCovered();
            continue;
        }
        piece->showContourWhenCovered();
        piece->shadowReset();
    }
}

void BaseCutPage::checkCovered() {
    if (!pieces || !outlinesGroup->isVisible()) return;
    const std::vector<CutoffObject*> all = cutoffs();
    for (CutoffObject* piece : all)
        if (auto outline = piece->createOutline()) {
            outlinesGroup->insert(outline);
            piece->createOutline();  // aligned anew, in the group
            outline->setVisible(false);
        }
    constexpr double drawnIn = 0.7;
    for (std::size_t i = 0; i + 1 < all.size(); ++i) {
        std::vector<const lib::Poly*> above;
        for (std::size_t k = i + 1; k < all.size(); ++k)
            if (all[k]->polygon()) above.push_back(&*all[k]->polygon());
        if (all[i]->polygon() && all[i]->polygon()->containsByPolygons(above, drawnIn))
            all[i]->createOutline()->setVisible(true);
    }
}

bool BaseCutPage::checkCutoffs() {
    const std::vector<CutoffObject*> all = cutoffs();
    currentPiece = all.empty() ? nullptr : all.back();
    if (!all.empty()) return true;
    closeButton.object->setVisible(true);
    completeButton.object->setVisible(false);
    return false;
}

void BaseCutPage::stopTimer(CutoffObject* piece) {
    auto state = held.find(piece);
    if (state != held.end() && state->second.longPress) state->second.longPress->cancel();
}

bool BaseCutPage::isOverDeleteZone(const CutoffObject* piece) const {
    const Point middle = piece->localToContent({});
    Bounds zone = deleteButton.object->contentBounds();
    zone.yMax = 1e9;  // whatever lies further down belongs to it
    return zone.overlaps({middle.x - 0.5, middle.y - 0.5, middle.x + 0.5, middle.y + 0.5, false});
}

void BaseCutPage::bounce(CutoffObject* piece) {
    constexpr double wider = 24, upTime = 80, downTime = 100;
    const double rest = held[piece].restScale;
    ctx.transMgr.cancel(piece);
    piece->setScale(rest, rest);
    const double width = std::max(piece->contentWidth(), 1.0), height = std::max(piece->contentHeight(), 1.0);
    const double large = rest * std::max((width + wider) / width, (height + wider) / height);
    ctx.transMgr.add(piece, {{Field::xScale, large}, {Field::yScale, large}},
                     {.time = upTime, .onComplete = [this, piece, rest] {
                          ctx.transMgr.add(piece, {{Field::xScale, rest}, {Field::yScale, rest}}, {downTime});
                      }});
}

// Let go in view. A piece that sticks out of the screen slides back.
void BaseCutPage::dropPiece(CutoffObject* piece) {
    constexpr double slideTime = 150;
    if (BuildSoundManager* manager = sounds(); manager && held[piece].isPicked) manager->blockPlace();
    const Bounds box = piece->contentBounds(), &seen = screen::SCREEN_BOUNDS;
    Point way;
    if (box.xMin < seen.xMin) way.x = seen.xMin - box.xMin;
    else if (box.xMax > seen.xMax) way.x = seen.xMax - box.xMax;
    if (box.yMin < seen.yMin) way.y = seen.yMin - box.yMin;
    else if (box.yMax > seen.yMax) way.y = seen.yMax - box.yMax;
    if (way == Point{}) return;
    ctx.transMgr.add(piece, {{Field::x, piece->x() + way.x}, {Field::y, piece->y() + way.y}},
                     {.time = slideTime, .onComplete = [piece] { piece->createOutline(); }});
}

void BaseCutPage::addPinchAndZoomComponent(CutoffObject* piece) {
    constexpr double longPressTime = 600, stillness = 8;
    held[piece] = {piece, piece->xScale(), {}, nullptr, false};
    lib::PinchZoomRotate2::Params params;
    params.shape = [piece](Point p) { return piece->shapeContains(p.x, p.y); };
    params.scaleRange = lib::ScaleRange{0.5, 1.25};
    params.onFingers = [this, piece](int fingers) {
        if (fingers > 1) stopTimer(piece);
        else bounce(piece);
    };
    params.onBegan = [this, piece] {
        ctx.transMgr.cancel(piece);
        currentPiece = piece;
        Held& state = held[piece];
        state.start = piece->localToContent({});
        stopTimer(piece);
        piece->shadowExpand();
        state.longPress = ctx.timerMgr.setTimeout(longPressTime, [this, piece] {
            if (lib::lengthOf(held[piece].start, piece->localToContent({})) >= stillness || !piece->parent()) return;
            if (cutoffs().back() == piece) piece->toBack();
            else piece->toFront();
        });
    };
    params.onMoved = [this, piece] {
        showTarget(deleteButton);
        piece->createOutline();
        if (!std::exchange(held[piece].isPicked, true))
            if (BuildSoundManager* manager = sounds()) manager->blockPick();
        piece->setAlpha(isOverDeleteZone(piece) ? 0.4 : 1);
    };
    auto onEnded = [this, piece] {
        Ref<CutoffObject> kept(piece);
        const bool isThrownAway = isOverDeleteZone(piece);
        piece->shadowReset();
        hideTarget(deleteButton);
        stopTimer(piece);
        if (!isThrownAway) {
            dropPiece(piece);
            held[piece].isPicked = false;
        } else {
            held.erase(piece);
            if (pieces) pieces->removeCutoff(piece);
            if (BuildSoundManager* manager = sounds()) manager->blockVanish();
            checkCutoffs();
        }
        checkCovered();
    };
    params.onEnded = onEnded;
    params.onCancelled = onEnded;
    params.onScaled = [this, piece] {
        piece->createOutline();
        held[piece].restScale = piece->xScale();
    };
    params.onScaleEnded = [this] { checkCovered(); };
    lib::Component::add<lib::PinchZoomRotate2>(piece, std::move(params));
}

}  // namespace app
