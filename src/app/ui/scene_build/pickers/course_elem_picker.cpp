#include "app/ui/scene_build/pickers/course_elem_picker.h"

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/screen.h"
#include "lib/system/transition_manager.h"

namespace app {

using parts::Base;
using platform::Ref;
namespace screen = lib::screen;

namespace {

constexpr double middleOfFirst = 100;  // of the one cell that a strict course shows, from its beginning

}  // namespace

// ---- What both have in common ----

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

void CourseStrip::onSystemResume() {
    for (const Ref<PickerCell>& cell : allElements())
        if (cell->part) cell->part->onSystemResume();
}

CourseStrip::Piece* CourseStrip::pieceOf(const Base* part) {
    auto piece =
        std::find_if(pieces.begin(), pieces.end(), [part](const Piece& each) { return each.part.get() == part; });
    return piece == pieces.end() ? nullptr : &*piece;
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
    lib::TransitionManager* transMgr = machineMgr.worktable.transMgr();
    transMgr->cancel(piece.cell);
    transMgr->add(piece.cell, {{platform::Field::x, x}}, {.time = time, .easing = platform::ease::outQuad});
}

// ---- Strict ----

CourseElemPicker::CourseElemPicker(Options options)
    : CourseStrip(std::move(options), {.padding = {screen::RW / 2 - middleOfFirst, 32}, .cell = {160, 160, 200}, .alwaysLies = true}) {
    params.scrollDisabled = true;
}

// The first piece that is not placed yet stands in the middle.
void CourseElemPicker::arrange() {
    bool isOffered = false;
    for (Piece& piece : pieces) {
        bool isNext = !piece.isPlaced && !isOffered;
        isOffered = isOffered || isNext;
        if (isNext && !piece.cell->isVisible()) piece.cell->setX(start + middleOfFirst + screen::RW / 4);
        piece.cell->setVisible(isNext);
        if (isNext) slide(piece, start + middleOfFirst);
    }
}

void CourseElemPicker::onPlaced(const Base* part) {
    if (Piece* piece = pieceOf(part)) piece->isPlaced = true;
    arrange();
}

// ---- Free ----

CourseElemPicker2::CourseElemPicker2(Options options)
    : CourseStrip(std::move(options), {.padding = {100, 100}, .cell = {160, 160, 200}, .alwaysLies = true}) {}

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

void CourseElemPicker2::onPlaced(const Base* part) {
    if (const Piece* piece = pieceOf(part)) showOrHide(piece->cell, false);
}

}  // namespace app
