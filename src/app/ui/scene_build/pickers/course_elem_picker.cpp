#include "app/ui/scene_build/pickers/course_elem_picker.h"

#include "app/ui/scene_build/bench/course_work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/pages/course_page.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/sound_manager.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/action_trail.h"
#include "lib/system/transition_manager.h"

namespace app {

using parts::Base;
using platform::Ref;
namespace screen = lib::screen;

namespace {

constexpr double middleOfFirst = 100;  // of the one cell that a strict course shows, from its beginning

}  // namespace

// ---- What both have in common ----

CourseStrip::CourseStrip(Options options, CourseWorkBench& bench, const Strip& strip)
    : BasePicker(std::move(options), strip), bench(bench) {}

void CourseStrip::initialize(const std::vector<PartRecord>& rows) {
    // In the strip a piece shows its size and direction, not its place.
    std::vector<PartRecord> placeless = rows;
    for (PartRecord& row : placeless)
        if (row.transform) row.transform->x = row.transform->y = 0;
    BasePicker::initialize(placeless);

    for (const Ref<PickerCell>& cell : allElements()) {
        pieces.push_back({cell, cell->width(), {}});
        cell->name = "piece";
    }
    if (!pieces.empty()) start = pieces[0].cell->x() - pieces[0].length / 2;
    arrange();
}

Ref<BasePicker::Item> CourseStrip::onNewItem(Cell* card) {
    auto piece = std::find_if(pieces.begin(), pieces.end(), [card](const Piece& each) { return each.cell == card; });
    if (piece->part && !piece->part->isRemoved()) return {};
    Ref<Base> part = newItem(piece->cell->info);
    piece->part = part;
    if (part)
        part->listen<platform::RemovalEvent>(this, [self = platform::Weak(this), cell = piece->cell] {
            if (self && !self->isRemoved()) self->showOrHide(cell, true);
        });
    return part;
}

const PickerCell* CourseStrip::tiedCell(const Base* part) const {
    auto piece =
        std::find_if(pieces.begin(), pieces.end(), [part](const Piece& each) { return each.part.get() == part; });
    return piece == pieces.end() ? nullptr : piece->cell;
}

void CourseStrip::showOrHide(const PickerCell* cell, bool show) {
    for (Piece& piece : pieces) {
        if (piece.cell != cell || piece.cell->isVisible() == show) continue;
        piece.cell->setVisible(show);
        picker()->getPadding().trailing += (show ? 1 : -1) * (piece.length + gap);
        arrange();
    }
}

void CourseStrip::slide(const Piece& piece, double x) {
    constexpr double time = 200;
    lib::TransitionManager* transMgr = bench.transMgr();
    transMgr->cancel(piece.cell);
    transMgr->add(piece.cell, {{platform::Field::x, x}}, {.time = time, .easing = platform::ease::outQuad});
}

// ---- Strict ----

CourseElemPicker::CourseElemPicker(Options options, CourseWorkBench& bench)
    : CourseStrip(std::move(options), bench,
                  {.padding = {screen::RW / 2 - middleOfFirst, 32}, .cell = {160, 160, 200}, .trail = "c1_build"}) {
    params.scrollDisabled = true;
}

// The first piece that is not placed yet stands in the middle.
void CourseElemPicker::arrange() {
    bool isOffered = false;
    for (Piece& piece : pieces) {
        const FitManager* slot = piece.part ? bench.getFitInfo(piece.part.get()) : nullptr;
        bool isPlaced = slot && slot->isFitted();
        bool isNext = !isPlaced && !isOffered;
        isOffered = isOffered || isNext;
        if (isNext && !piece.cell->isVisible()) piece.cell->setX(start + middleOfFirst + screen::RW / 4);
        piece.cell->setVisible(isNext);
        if (isNext) slide(piece, start + middleOfFirst);
    }
}

void CourseElemPicker::onDragBegan(Item* item, platform::TouchEvent& event) {
    CourseStrip::onDragBegan(item, event);
    bench.showOrHide(static_cast<Base*>(item), true);
}

void CourseElemPicker::drop(Base* part, const platform::Json&) {
    BuildSoundManager* sounds = bench.sndMgr();
    auto& page = static_cast<CoursePage&>(bench.customPage);
    FitManager* slot = bench.getFitInfo(part);
    bench.showOrHide(part, false);
    if (!slot || !slot->getBounds().contains(lib::getWorldOrigin(part))) {
        lib::pushAction("S:c1_build drag " + part->className() + " ended remove");
        if (sounds) sounds->blockVanish();
        return part->removeSelf();
    }
    lib::pushAction("S:c1_build drag " + part->className() + " ended");
    machineMgr.add(part);
    slot->fitTo(part, [this, &page, part] {
        machineMgr.checkPin(part);
        if (part->isOnStage()) machineMgr.active(part);
        page.setStartButtonVisible(bench.checkFinished());
    });
    arrange();
    if (!sounds) return;
    if (bench.checkFinished()) sounds->blockPlaceAllOk();
    else sounds->blockPlaceOk();
}

// ---- Free ----

CourseElemPicker2::CourseElemPicker2(Options options, CourseWorkBench& bench)
    : CourseStrip(std::move(options), bench, {.padding = {100, 100}, .cell = {160, 160, 200}, .trail = "c2_build"}) {}

void CourseElemPicker2::arrange() {
    constexpr double margin = 30;
    double x = start, length = 0;
    for (const Piece& piece : pieces) {
        if (piece.cell->isVisible()) {
            slide(piece, x + piece.length / 2);
            x += piece.length + gap;
            length += piece.length + gap;
        } else {
            piece.cell->setX(x + piece.length / 2);  // it comes back from there
        }
    }
    picker()->scrollToProperPosition(true);
    picker()->setListScrollable(length > screen::RW - margin);
}

// What turns pale would be thrown away here.
void CourseElemPicker2::onDragMoved(Item* item, platform::TouchEvent& event) {
    CourseStrip::onDragMoved(item, event);
    auto* part = static_cast<Base*>(item);
    bool isInside = bench.regionMaskContain(part);
    bool isPlaced = part->parent() == bench.playerGroup();
    if (!isInside || isPlaced) part->setAlpha(isInside ? 1 : 0.5);
}

void CourseElemPicker2::drop(Base* part, const platform::Json& before) {
    Ref<Base> kept(part);
    CourseStrip::drop(part, before);
    const PickerCell* cell = tiedCell(part);
    if (cell && !part->isRemoved()) showOrHide(cell, false);
}

bool CourseElemPicker2::checkTargetInWorkarea(const Base* part) const {
    return bench.regionMaskContain(part) && BasePicker::checkTargetInWorkarea(part);
}

bool CourseElemPicker2::checkIsTargetNotInside(const Base* part) const { return !bench.regionMaskContain(part); }

}  // namespace app
