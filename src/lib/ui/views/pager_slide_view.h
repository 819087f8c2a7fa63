#pragma once

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "lib/ui/component/drag_fingers.h"
#include "lib/ui/handlers.h"
#include "lib/ui/views/pager_slide_view_cell.h"
#include "platform/display/shapes.h"
#include "platform/input/touch.h"

namespace lib {

class TransitionManager;

// A grid that shows one page of cells at a time and turns to the next when the player swipes. Pages count from 1, cells
// from 0.
class PagerSlideView : public platform::Container {
public:
    using Cell = PagerSlideViewCell;
    enum class Direction { horizontal, vertical };  // how the pages follow each other
    struct Paddings {
        double left = 0, right = 0, top = 0, bottom = 0;
        double cellW = 0, cellH = 0;  // 0 = the room is shared evenly
    };
    struct Options {
        double width = 0, height = 0;  // of a page
        int rows = 2, columns = 2;
        int total = 0;  // records
        Paddings paddings;
        Direction direction = Direction::horizontal;
        bool lazyLoading = false;  // only the page shown and its neighbours exist
        bool autoBlank = false;    // the last page is filled up with cells that have no record

        double dragFrom = 0;            // a finger moves the page only after so many units
        double longestDrag = 1e9;       // and never farther than this
        double quickRelease = 100;      // ms: any move this short turns the page, unless the finger has tapped
        bool keepsFingers = false;      // nobody takes one over that came down here
    };
    // How grids turned at first: sideways, a screen a page, slower to follow a finger, and never by a mere flick.
    static Options backup(Options options);
    explicit PagerSlideView(Options options);

    using CellRender = std::function<platform::Ref<platform::DisplayObject>(const Cell&)>;
    void attachCellRender(CellRender render) { cellRenderFunc = std::move(render); }  // puts it at the cell's place
    // After every rendering and every turn.
    void attachPagerRender(std::function<void()> render) { pageRenderFunc = std::move(render); }
    // Called after a swipe.
    Handlers<>::Id addFlipListener(std::function<void()> listener) { return flipListeners.add(std::move(listener)); }
    void removeFlipListener(Handlers<>::Id listener) { flipListeners.remove(listener); }
    std::vector<std::function<void()>> getFlipListeners() const { return flipListeners.all(); }

    void render();
    void refresh();                  // all cells anew, on the same page
    void adjustCellNum(int total);   // for another number of records; slides to the last page when its own is gone
    void swithToPage(int page, double time = 200);
    void swithToPageImmediatly(int page);

    int getCurrentPageNo() const { return currentPageNo; }
    void setCurrentPageNo(int page) { currentPageNo = page; }  // moves nothing
    int getTotalPageNum() const;
    int getRowNum() const { return options.rows; }  // of a page
    int getColumnNum() const { return options.columns; }
    int getCellsPerPage() const { return options.rows * options.columns; }
    int getCellPageNo(int index) const { return index / getCellsPerPage() + 1; }
    std::vector<Cell>& getCells() { return cells; }
    std::vector<Cell*> getCellsInCurrentPage();
    std::vector<platform::DisplayObject*> getAllCellsObject() const;  // those that exist now

    void setScrollAble(bool on);  // switched off, it lets its fingers go; a page half turned goes back
    bool isScrollAble() const { return scrollAble; }
    bool touch(platform::TouchEvent& event);
    void clearFinger(platform::TouchId id);

    // The part of a page that holds cells, in the view's own coordinates. The paddings are the way from its edge to the
    // first cell.
    struct Boundary {
        double xMin, xMax, yMin, yMax;
        double paddingX = 0, paddingY = 0;
    };
    const Boundary& getBoundary() const { return boundary; }

    void showStroke(bool show, double width = 10, platform::Color color = {0, 0.5f, 1, 1});  // a frame around the grid

protected:
    ~PagerSlideView() override;
    void onRemove() override;

private:
    void generateCells();
    void clearCells();
    void renderCells();
    void renderCell(Cell& cell);
    void lazyLoad();
    int limitedPage(int page) const;

    void takeFinger(const platform::TouchEvent& event);
    void dragLayer(platform::Point step);
    void decidePage(const platform::TouchEvent& last);
    double layerPosition() const;
    void setLayerPosition(double value);
    double pageSize() const;
    double pagePosition(int page) const { return (1 - page) * pageSize(); }

    Options options;
    CellRender cellRenderFunc;
    std::function<void()> pageRenderFunc;
    Handlers<> flipListeners;
    Boundary boundary;
    std::vector<Cell> cells;
    platform::Ref<platform::Group> layout;
    platform::Ref<platform::Rect> frame;
    std::unique_ptr<TransitionManager> transMgr;
    int currentPageNo = 1;
    bool scrollAble = true;
    DragFingers fingers;
    bool isDragged = false;
    double dragged = 0;  // by the fingers, along the way of the pages
    double layerStart = 0, timeStart = 0;
};

}  // namespace lib
