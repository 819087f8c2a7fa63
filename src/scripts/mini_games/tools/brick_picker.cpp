#include "scripts/mini_games/tools/brick_picker.h"

#include "lib/assets.h"
#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "scripts/pictures.h"
#include "scripts/schema.h"

namespace scripts {

using platform::DisplayObject;
using platform::Point;
using platform::Ref;
namespace screen = lib::screen;

namespace {

Ref<DisplayObject> copyOf(const LevelObject& brick) {
    Ref<DisplayObject> copy = brick.newCopy();
    if (!copy) throw ScriptError("object " + brick.lhUniqueName + " can't be a brick");
    return copy;
}

}  // namespace

BrickPicker::BrickPicker(MiniGameBase& game, std::vector<Ref<LevelObject>> list, bool growsWithBricks)
    : PieceStrip(game), bricks(std::move(list)) {
    double total = 0, tallest = 0;
    for (const Ref<LevelObject>& brick : bricks) {
        total += brick->view->contentWidth() + deltaW;
        tallest = std::max(tallest, brick->view->contentHeight());
        brick->view->setVisible(false);
    }
    Ref<platform::Rect> behind = gamePicture(lib::image("/scene/game/mini_game/math_picker_base.png"));
    double height = behind->height() * screen::W / behind->width();
    if (growsWithBricks && height < tallest) height = tallest + 360;
    behind->setSize(screen::RW + 16, height);
    layOut(static_cast<int>(bricks.size()), total, behind, {0, 20});
}

Ref<lib::PickerView::Cell> BrickPicker::newCell(int number) { return copyOf(*bricks[number]); }

void BrickPicker::fillPiece(Piece& piece) {
    const DisplayObject& brick = *bricks[piece.number]->view;
    piece.insert(copyOf(*bricks[piece.number]));
    lib::zoomObject(&piece, brick.contentWidth(), brick.contentHeight());
    piece.home.y = piece.cell->contentBounds().yMin + piece.contentHeight() / 2;
}

void BrickPicker::onTaken() { game.context().host().sndMgr().selectBlock(); }

void BrickPicker::onDropped(Piece& piece, Point at) {
    const Ref<LevelObject> brick = bricks[piece.number];
    if (!lib::checkPointInBox(at, brick->view->contentBounds())) {
        game.context().host().sndMgr().cancelBlock();
        return flyBack(piece);
    }
    fly(piece, brick->view->localToContent({}), 200, [this, brick, piece = Ref<Piece>(&piece)] {
        piece->removeSelf();
        place(*brick);
    });
}

void BrickPicker::place(LevelObject& brick) {
    brick.view->setVisible(true);
    GameSounds& sounds = game.context().host().sndMgr();
    sounds.placeBlock();
    ++numPlaced;
    if (!checkComplete()) return;
    game.hide();
    sounds.fitAll();
    game.timerMgr.setTimeout(1500, [&game = game] { game.playerTrigger(nullptr); });
}

// ---- With the zoom of the level ----

RoadPicker::RoadPicker(MiniGameBase& game, std::vector<Ref<LevelObject>> bricks)
    : BrickPicker(game, std::move(bricks), true), contentWidth(view->width()), listY(picker()->y()) {
    for (const Ref<Cell>& cell : cellsList) initX.push_back(cell->x());
}

double RoadPicker::cellsWidth(double zoom) const {
    double width = 0;
    for (const Ref<Cell>& cell : cellsList) width += cell->contentWidth() + deltaW * zoom;
    return width;
}

void RoadPicker::fitZoom(double zoom) {
    picker()->setScale(zoom, zoom);
    picker()->setY(listY * zoom);
    background->setScale(std::max(zoom, 1.0), zoom);
    const double needed = cellsWidth(zoom), room = roomForCells(), spare = screen::RW - needed;
    const bool isSpread = zoom < 1 && spare >= 0;
    const double width = (isSpread ? screen::RW : std::min(needed, room)) / zoom;
    picker()->setSize(width, picker()->height());
    picker()->setListScrollable(!isSpread && needed > room);
    const double start = isSpread ? (width - contentWidth) / 2 : 0;  // the first cell is no longer at the edge
    const int last = static_cast<int>(cellsList.size()) - 1;
    for (int i = 0; i <= last; ++i)
        cellsList[i]->setX(initX[i] + start + (isSpread && last > 0 ? spare / last * i - spare / 2 : 0));
}

}  // namespace scripts
