#pragma once

#include "scripts/mini_games/tools/piece_strip.h"

namespace scripts {

// A place for a picture. Its card shows the outline of the picture that fits, and that picture when it is there.
struct MatchPlace : platform::Object {
    platform::Ref<LevelObject> matchRegion;  // on which the picture has to be dropped
    platform::Ref<platform::DisplayObject> matchView;  // the card
    bool isCheckPassed = false;
};

// A picture of the strip, with all places that it fits. One that fits none is there to mislead.
struct MatchPicture {
    std::string path;
    std::vector<platform::Ref<MatchPlace>> matches;
    platform::Ref<platform::DisplayObject> card;  // as large as the picture has to be; may be missing
};

// Offers pictures on cards. It has one to give as long as a place for it is free.
class MatchPicker : public PieceStrip {
public:
    // `goals` are those objects on which a wrong picture sounds wrong. Elsewhere it was only dropped.
    MatchPicker(MiniGameBase& game, std::vector<MatchPicture> pictures, std::vector<platform::Ref<LevelObject>> goals);

    std::function<void(MatchPlace&)> checkPassed;  // a picture has come to its place

protected:
    // A picture was dropped where it belongs: takes it there.
    virtual void take(Piece& piece, MatchPlace& place);
    // To the card, in which it vanishes.
    void flyInto(Piece& piece, const MatchPlace& place, std::function<void()> onArrived,
                 std::vector<platform::FieldTarget> more = {});

private:
    platform::Ref<Cell> newCell(int number) override;
    void fillPiece(Piece& piece) override;
    void showCell(Cell& cell, bool isFull) override;
    void onTaken() override;
    void onDropped(Piece& piece, platform::Point at) override;
    platform::Ref<platform::Rect> newPicture(int number, platform::Point room) const;

    const std::vector<MatchPicture> pictures;
    const std::vector<platform::Ref<LevelObject>> goals;
};

}  // namespace scripts
