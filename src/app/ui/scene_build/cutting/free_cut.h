#pragma once

#include <functional>
#include <optional>
#include <unordered_map>
#include <vector>

#include "app/lib/base_grid.h"
#include "app/lib/graphics/base_canvas.h"
#include "app/ui/scene_build/cutting/material_list.h"
#include "lib/graphics/poly.h"

namespace lib {
class Draggable;
class TransitionManager;
}

namespace app {

// A sheet of a material, and scissors that cut wherever a finger drags them. A line that closes becomes a piece, there
// and then; one that encloses next to nothing, or that goes back over itself, is taken back.
//
// The line is kept as points in a grid: it closes where it comes back into a cell that it has left.
class FreeCut : public BaseCanvas {
public:
    // What an outline becomes. Nothing for one that can't be made: the line is taken back.
    using MakePiece =
        std::function<platform::Ref<platform::DisplayObject>(const lib::Poly& outline, const CutMaterial& material)>;
    FreeCut(lib::TransitionManager& transMgr, const CutMaterial& material, double width, double height,
            MakePiece makePiece);

    // ---- What it tells ----
    struct CutBegan {};  // the finger holds the scissors
    struct CutMoved {
        platform::Point at;  // of the scissors
        double dx, dy;       // since the last one
    };
    struct CutReleased {};
    struct CutComplete {
        platform::DisplayObject* piece;  // lies where it was drawn, in nobody's group
    };

    void start();  // from now on the first touch takes the scissors
    void changeMaterial(const CutMaterial& material);  // the line stays
    void resetCut();
    void setDrawable(bool value) override;
    bool touch(platform::TouchEvent& event) override;
    void clearSelf() { removeSelf(); }

    bool isCompleted() const { return completed; }
    const platform::DisplayObject* scissors() const { return tip.get(); }
    std::vector<platform::Point> cutLine() const;
    const std::optional<lib::Poly>& currentClosedShape() const { return closedShape; }

protected:
    ~FreeCut() override;
    void onDrawRelease(double x, double y) override;
    void drawMeshPoints(const Points& samples) override;

private:
    using Cell = std::uint64_t;
    struct CutPoint {
        platform::Point at;
        Cell cell;
        int before;  // the one that was the last in this cell, -1 = none
    };

    FreeCut(lib::TransitionManager& transMgr, const CutMaterial& material, platform::Ref<platform::Canvas> sheet,
            double width, double height, MakePiece makePiece);
    static Surface makeSheet(platform::Canvas* material, double width, double height);
    void setMaterial(const std::string& file);
    void createCutTip();
    void grabTip(platform::TouchEvent& event);
    void dragTip(platform::TouchEvent& event);
    void translateTip(platform::Point at);
    void finishStroke(const platform::TouchEvent& event);

    Cell cellOf(platform::Point at) const;
    std::optional<int> addCutPoint(platform::Point at);
    std::optional<int> addCutPoint(platform::Point at, Cell cell);
    std::optional<Cell> cellBetween(Cell from, Cell to) const;
    lib::Poly getClosedPolygon(int first) const;
    static bool isActuallyComplete(const lib::Poly& outline);
    bool complete(const lib::Poly& outline);
    void takeBack(int first, Points& wiped);
    void wipe(const Points& wiped);

    lib::TransitionManager& transMgr;
    MakePiece createCutOffObject;
    platform::Ref<platform::Canvas> materialTexture;
    CutMaterial materialInfo;
    std::string materialName;  // the texture that the sheet shows
    platform::Ref<platform::Rect> tip;

    BaseGrid grid;
    std::vector<CutPoint> cutPoints;
    std::unordered_map<Cell, int> pointsDict;  // the last point in each cell
    std::optional<lib::Poly> closedShape;
    platform::Point strokeStart, tipBefore;
    bool needFocus = true;  // nobody has taken the scissors yet
    bool completed = false;
};

}  // namespace app
