#pragma once

#include "scripts/mini_games/departure.h"
#include "scripts/mini_games/match.h"

namespace scripts {

// Each wagon of a train carries a card with an outline. When all have their pictures, the train leaves.
//
// A wagon's `ext_id` is "num1", "num2"... Its picture has to be dropped on the object "1", "2"... The last wagon, whose
// level has the train's wheel joints, is named "train_tail", too.
class TrainMatch : public CardGame {
public:
    using CardGame::CardGame;
    void init(const MiniGameParts& parts) override;
    void start() override;

protected:
    virtual std::string initMatchType(const Properties& extension) const { return "flat_shape"; }
    virtual void complete();  // all pictures are there

    platform::Ref<platform::DisplayObject> createCard(const ImagePair& pair) const override;
    void onRemove() override;

private:
    struct Wagon {
        platform::Ref<LevelObject> object, match;
    };
    static std::vector<Wagon> findWagons(const MiniGameParts& parts);
    void putOnWagon(platform::DisplayObject& card, const LevelObject& wagon);
    platform::Ref<PieceStrip> initPickerView(std::vector<MatchPicture> pictures,
                                             const std::vector<platform::Ref<LevelObject>>& goals, int numPlaces);

    std::string matchType;
    platform::Ref<LevelObject> trainTail;
    std::vector<platform::Ref<platform::DisplayObject>> generateObjects;  // what rides along
    std::vector<platform::Ref<platform::Joint>> joints;
    Departure departure{*this};
    bool isArmed = false;
};

// The same with stones, and nothing leaves.
class StoneMatch : public TrainMatch {
public:
    using TrainMatch::TrainMatch;

protected:
    std::string initMatchType(const Properties& extension) const override { return "stone_shape"; }
    void complete() override;
};

}  // namespace scripts
