#pragma once

#include "scripts/mini_games/tools/piece_strip.h"

namespace scripts {

// Offers copies of sprites and tracks of the level, which it hides. One that is dropped where the original stands makes
// it appear. When all have appeared, the game hides, and soon after it is over.
class BrickPicker : public PieceStrip {
public:
    BrickPicker(MiniGameBase& game, std::vector<platform::Ref<LevelObject>> bricks)
        : BrickPicker(game, std::move(bricks), false) {}
    bool checkComplete() const { return numPlaced == static_cast<int>(bricks.size()); }

protected:
    // With `growsWithBricks` the background is never lower than the tallest brick.
    BrickPicker(MiniGameBase& game, std::vector<platform::Ref<LevelObject>> bricks, bool growsWithBricks);

private:
    platform::Ref<Cell> newCell(int number) override;
    void fillPiece(Piece& piece) override;
    void showCell(Cell& cell, bool isFull) override { cell.setVisible(isFull); }
    void onTaken() override;
    void onDropped(Piece& piece, platform::Point at) override;
    void place(LevelObject& brick);

    const std::vector<platform::Ref<LevelObject>> bricks;
    int numPlaced = 0;
};

// For levels that are zoomed: zoomed out, it spreads its cells over the screen.
class RoadPicker : public BrickPicker {
public:
    RoadPicker(MiniGameBase& game, std::vector<platform::Ref<LevelObject>> bricks);

private:
    void fitZoom(double zoom) override;
    double cellsWidth(double zoom) const;  // on the screen

    std::vector<double> initX;  // of the cells
    const double contentWidth;  // of all cells, in the list
    const double listY;
};

}  // namespace scripts
