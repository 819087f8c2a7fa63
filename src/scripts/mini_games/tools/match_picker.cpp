#include "scripts/mini_games/tools/match_picker.h"

#include "lib/assets.h"
#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "scripts/pictures.h"

namespace scripts {

using platform::Field;
using platform::Point;
using platform::Ref;

namespace {

Ref<platform::Rect> cardBase() { return gamePicture(lib::image("/scene/game/match/card-base.png")); }

// What a picture without a card leaves free of its base.
constexpr double rim = 80;

bool lies(Point at, const LevelObject& on) { return lib::checkPointInBox(at, on.view->contentBounds()); }

}  // namespace

MatchPicker::MatchPicker(MiniGameBase& game, std::vector<MatchPicture> list, std::vector<Ref<LevelObject>> goals)
    : PieceStrip(game), pictures(std::move(list)), goals(std::move(goals)) {
    const double width = pictures.size() * (cardBase()->width() + deltaW);
    Ref<platform::Rect> behind = gamePicture(lib::image("/scene/game/match/diban.png"));
    const bool isNarrow = width - deltaW < behind->width();
    layOut(static_cast<int>(pictures.size()), width, behind, {isNarrow ? 30.0 : 0.0, 0});
}

Ref<platform::Rect> MatchPicker::newPicture(int number, Point room) const {
    const MatchPicture& picture = pictures[number];
    if (picture.card) room = {picture.card->contentWidth(), picture.card->contentHeight()};
    Ref<platform::Rect> made = gamePicture(picture.path);
    lib::zoomObject(made, room.x, room.y);
    return made;
}

Ref<lib::PickerView::Cell> MatchPicker::newCell(int number) {
    auto cell = platform::make<platform::Group>();
    Ref<platform::Rect> base = cardBase();
    cell->insert(base);
    cell->insert(newPicture(number, {base->width() - rim, base->height() - rim}));
    return cell;
}

void MatchPicker::fillPiece(Piece& piece) {
    piece.insert(newPicture(piece.number, {piece.cell->contentWidth() - rim, piece.cell->contentHeight() - rim}));
}

void MatchPicker::showCell(Cell& cell, bool isFull) {
    static_cast<platform::Group&>(cell).child(1)->setVisible(isFull);
}

void MatchPicker::onTaken() { game.context().host().sndMgr().play("select_block"); }

void MatchPicker::onDropped(Piece& piece, Point at) {
    GameSounds& sounds = game.context().host().sndMgr();
    for (const Ref<MatchPlace>& place : pictures[piece.number].matches) {
        if (place->isCheckPassed || !lies(at, *place->matchRegion)) continue;
        place->isCheckPassed = true;
        sounds.play("place_block");
        sounds.play("right1");
        return take(piece, *place);
    }
    const bool isWrong = std::ranges::any_of(goals, [at](const Ref<LevelObject>& goal) { return lies(at, *goal); });
    sounds.play(isWrong ? "wrong1" : "drop_block");
    flyBack(piece);
}

void MatchPicker::flyInto(Piece& piece, const MatchPlace& place, std::function<void()> onArrived,
                          std::vector<platform::FieldTarget> more) {
    more.push_back({Field::alpha, 0});
    fly(piece, place.matchView->localToContent({}), 200, std::move(onArrived), std::move(more));
}

void MatchPicker::take(Piece& piece, MatchPlace& place) {
    flyInto(piece, place, [this, piece = Ref<Piece>(&piece), place = Ref<MatchPlace>(&place)] {
        auto isFree = [](const Ref<MatchPlace>& each) { return !each->isCheckPassed; };
        if (std::ranges::any_of(pictures[piece->number].matches, isFree)) refill(*piece);
        piece->removeSelf();
        if (checkPassed) checkPassed(*place);
    });
}

}  // namespace scripts
