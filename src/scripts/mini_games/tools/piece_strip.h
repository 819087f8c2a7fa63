#pragma once

#include <set>

#include "lib/screen.h"
#include "lib/ui/picker_view.h"
#include "scripts/mini_games/base.h"

namespace scripts {

// A strip along the bottom of the screen, from which the player drags pieces to their places in the level. It waits
// below the screen until its game shows it.
//
// A subclass calls layOut() when it is ready, says what cells and pieces look like, and judges where a piece was
// dropped. A cell gives one piece at a time: it is empty while its piece is out, and for good once that has its place.
class PieceStrip : public lib::PickerView {
public:
    // A strip that is there already stays as it is. `zoom` is how far the level was zoomed since the strip was made.
    void slideIn(double zoom);
    void slideOut();

protected:
    // One of these is in the game's view as long as the player holds it or it flies; there, places are those of the
    // screen.
    class Piece : public platform::Group {
    public:
        platform::Ref<Cell> cell;
        int number = 0;        // of the cell, from 0
        platform::Point home;  // where it flies back to
    };

    explicit PieceStrip(MiniGameBase& game) : PickerView({.draggable = true}), game(game) {}
    // The list scrolls when the cells need more room than the background has.
    void layOut(int numCells, double width, platform::Ref<platform::Rect> behind, platform::Point listOffset);
    double roomForCells() const { return background->width() - 100; }

    virtual platform::Ref<Cell> newCell(int number) = 0;
    virtual void fillPiece(Piece& piece) = 0;  // it is made for its cell
    virtual void showCell(Cell& cell, bool isFull) = 0;
    virtual void onTaken() = 0;
    virtual void onDropped(Piece& piece, platform::Point at) = 0;
    virtual void fitZoom(double zoom) { setScale(zoom, zoom); }

    void makeCellDraggable(Cell* cell, bool isDraggable);
    // Moves a piece on the screen; other fields may change on the way.
    void fly(Piece& piece, platform::Point to, double ms, std::function<void()> onArrived,
             std::vector<platform::FieldTarget> more = {});
    void flyBack(Piece& piece);  // to its cell, which has it again
    void refill(Piece& piece);   // its cell has it again at once

    MiniGameBase& game;  // owns the strip
    platform::Ref<platform::Rect> background;
    const double deltaW = lib::ppi(50);  // between cells
    std::vector<platform::Ref<Cell>> cellsList;

private:
    Place onCellRender(int number) override;
    platform::Ref<Item> onNewItem(Cell* cell) override;
    void onDragBegan(Item* item, platform::TouchEvent& event) override;
    void onDragEnded(Item* item, platform::TouchEvent& event) override;
    void slideTo(double y);

    double startX = 0;
    std::set<const Cell*> emptyCells;
    bool isIn = false;
};

}  // namespace scripts
