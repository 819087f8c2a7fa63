#pragma once

#include "scripts/mini_games/tools/piece_strip.h"

namespace scripts {

// The player puts bricks back to their places in the level. When all are there, the game is over.
class ToyBrick : public MiniGameBase {
public:
    using MiniGameBase::MiniGameBase;
    void init(const MiniGameParts& parts) override;
    void show() override;
    void hide() override;
    void start() override { show(); }
    void stop() override { hide(); }
    // Whatever it is asked for, it reports its own end.
    void playerTrigger(LevelObject* object, Trigger trigger = Trigger::playerTrigger) override;

protected:
    void usePicker(platform::Ref<PieceStrip> picker);
    virtual double zoom() const { return 1; }  // of the level, since the game was made

    platform::Ref<PieceStrip> pickerView;  // a game without anything to place has none
};

// The same in a level that is zoomed meanwhile.
class MatchRoad : public ToyBrick {
public:
    using ToyBrick::ToyBrick;
    void init(const MiniGameParts& parts) override;

private:
    double zoom() const override;

    platform::Ref<LevelObject> first;
    double initWidth = 0;  // of that
};

}  // namespace scripts
