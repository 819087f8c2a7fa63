#include "scripts/mini_games/tools/train_match_picker.h"

#include "lib/graphics/display_ext.h"

namespace scripts {

using platform::Field;
using platform::Point;
using platform::Ref;

void TrainMatchPicker::countPlaced() {
    ++matchOkCount;
    if (checkComplete()) game.timerMgr.setTimeout(200, [&game = game] { game.sigEmit(game.SIG_DEFAULT); });
}

void TrainMatchPicker::take(Piece& piece, MatchPlace& place) {
    const platform::Bounds& card = place.matchView->contentBounds();
    const lib::Scale size = lib::getObjectScaleValue(&piece, card.width(), card.height(), lib::Zoom::zoomStretch);
    auto turnCard = [this, card = Ref<platform::DisplayObject>(place.matchView)] {
        if (auto* faces = dynamic_cast<platform::Group*>(card.get()); faces && faces->numChildren() > 1) {
            faces->child(0)->setVisible(false);
            faces->child(1)->setVisible(true);
        }
        countPlaced();
    };
    flyInto(piece, place, turnCard, {{Field::xScale, size.x}, {Field::yScale, size.y}});
}

// ---- Numbers ----

void TrainMatchNumberPicker::take(Piece& piece, MatchPlace& place) {
    const platform::DisplayObject& region = *place.matchRegion->view;
    const double height = piece.contentHeight() * lib::getWorldScale(region.parent()).x;
    const Point to{region.localToContent({}).x, region.contentBounds().yMax - 0.48 * height};
    fly(piece, to, 200, [this, piece = Ref<Piece>(&piece), place = Ref<MatchPlace>(&place)] {
        weld(*piece, *place);
        countPlaced();
    });
}

void TrainMatchNumberPicker::weld(Piece& piece, const MatchPlace& place) {
    platform::Group* level = place.matchRegion->view->parent();
    if (!level) return;
    piece.setPosition(level->contentToLocal(piece.localToContent({})));
    level->insert(&piece);
    if (addGenerateObject) addGenerateObject(&piece);
    if (!game.context().host().hasPhysics()) return;
    platform::Fixture sensor;
    sensor.isSensor = true;
    platform::physics().addBody(&piece, platform::BodyType::dynamic, {sensor});
    platform::physics().weld(&piece, place.matchView, piece.x(), piece.y());
}

// ---- Animals ----

void TrainMatchAnimalPicker::take(Piece& piece, MatchPlace& place) {
    flyInto(piece, place, [this, piece = Ref<Piece>(&piece)] {
        piece->removeSelf();
        countPlaced();
    });
}

}  // namespace scripts
