#pragma once

#include "scripts/mini_games/tools/match_picker.h"

namespace scripts {

// Counts the pictures that have come to their places, and sends the game's default signal soon after the last one.
class TrainMatchPicker : public MatchPicker {
public:
    TrainMatchPicker(MiniGameBase& game, std::vector<MatchPicture> pictures,
                     std::vector<platform::Ref<LevelObject>> goals, int completeCount)
        : MatchPicker(game, std::move(pictures), std::move(goals)), completeCount(completeCount) {}
    bool checkComplete() const { return matchOkCount == completeCount; }

protected:
    void take(Piece& piece, MatchPlace& place) override;  // the card shows its picture in place of the outline
    void countPlaced();

private:
    int matchOkCount = 0;
    const int completeCount;
};

// Puts the picture itself, a number, down on its region. From then on it rides along with the card.
class TrainMatchNumberPicker : public TrainMatchPicker {
public:
    using TrainMatchPicker::TrainMatchPicker;
    std::function<void(platform::Ref<platform::DisplayObject>)> addGenerateObject;  // the picture is the game's now

private:
    void take(Piece& piece, MatchPlace& place) override;
    void weld(Piece& piece, const MatchPlace& place);
};

// The picture vanishes into the card, which stays as it is.
class TrainMatchAnimalPicker : public TrainMatchPicker {
public:
    using TrainMatchPicker::TrainMatchPicker;

private:
    void take(Piece& piece, MatchPlace& place) override;
};

}  // namespace scripts
