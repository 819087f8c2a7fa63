#include "scripts/mini_games/tools/piece_strip.h"

#include "lib/screen.h"
#include "platform/input/touch.h"

namespace scripts {

using platform::Field;
using platform::Point;
using platform::Ref;
using platform::TouchEvent;
namespace screen = lib::screen;

// ---- The strip ----

void PieceStrip::layOut(int numCells, double width, Ref<platform::Rect> behind, Point listOffset) {
    background = std::move(behind);
    insert(0, background);
    params.scrollDisabled = width <= roomForCells();
    params.width = std::min(width, roomForCells());
    build(numCells);
    picker()->translate(listOffset.x, listOffset.y);
    roll(500, 1000);
    setPosition(screen::CX, screen::B + contentHeight());
}

void PieceStrip::slideIn(double zoom) {
    if (std::exchange(isIn, true)) return;
    fitZoom(zoom);
    if (contentBounds().yMin >= screen::B) setY(screen::B + contentHeight());
    slideTo(screen::B - contentHeight() / 2 + lib::ppi(20));
}

void PieceStrip::slideOut() {
    if (std::exchange(isIn, false)) slideTo(y() + contentHeight());
}

void PieceStrip::slideTo(double y) {
    game.transMgr.cancel(this);
    game.transMgr.add(this, {{Field::y, y}}, {.time = 300});
}

// ---- Cells ----

lib::PickerView::Place PieceStrip::onCellRender(int number) {
    Ref<Cell> cell = newCell(number);
    const double width = cell->contentWidth();  // it lies in no group yet
    cell->translate(startX + width / 2, 0);
    startX += width + deltaW;
    cellsList.push_back(cell);
    return {cell};
}

void PieceStrip::makeCellDraggable(Cell* cell, bool isDraggable) {
    if (isDraggable) emptyCells.erase(cell);
    else emptyCells.insert(cell);
}

void PieceStrip::refill(Piece& piece) {
    makeCellDraggable(piece.cell, true);
    showCell(*piece.cell, true);
}

// ---- Pieces ----

Ref<lib::PickerView::Item> PieceStrip::onNewItem(Cell* cell) {
    if (emptyCells.contains(cell)) return {};
    auto piece = platform::make<Piece>();
    piece->cell = cell;
    piece->number = static_cast<int>(std::find(cellsList.begin(), cellsList.end(), cell) - cellsList.begin());
    piece->home = cell->localToContent({});
    fillPiece(*piece);
    game.view->insert(piece);
    return piece;
}

void PieceStrip::onDragBegan(Item* item, TouchEvent&) {
    auto& piece = static_cast<Piece&>(*item);
    makeCellDraggable(piece.cell, false);
    showCell(*piece.cell, false);
    onTaken();
}

void PieceStrip::onDragEnded(Item* item, TouchEvent&) {
    item->unlisten<TouchEvent>(item);
    onDropped(static_cast<Piece&>(*item), item->localToContent({}));
}

void PieceStrip::fly(Piece& piece, Point to, double ms, std::function<void()> onArrived,
                     std::vector<platform::FieldTarget> more) {
    more.push_back({Field::x, to.x});
    more.push_back({Field::y, to.y});
    game.transMgr.add(&piece, std::move(more), {.time = ms, .onComplete = std::move(onArrived)});
}

void PieceStrip::flyBack(Piece& piece) {
    fly(piece, piece.home, 300, [this, piece = Ref<Piece>(&piece)] {
        refill(*piece);
        piece->removeSelf();
    });
}

}  // namespace scripts
