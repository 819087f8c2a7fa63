#pragma once

#include <functional>

#include "lib/ui/ui.h"
#include "lib/ui/views/pager_slide_view.h"
#include "platform/display/display.h"

namespace app {

class DotPager;

// A paged grid of cells that can be tapped, with a row of dots below.
class Gallery : public platform::Group {
public:
    using CellButton = lib::ui::GroupButton;  // its `id` is the number of its record, from 0
    struct Options {
        double width = 0, height = 0;
        int numItems = 0;
        int row = 2, column = 2;
        lib::PagerSlideView::Paddings paddings;
        double cellOverScale = 0.98;
        bool isLazyLoading = false;
        bool autoBlank = false;  // fills the last page up with cells that can't be tapped; their id is numItems or more
        std::function<void()> flipSound;
        std::function<void()> tapSound;
        std::function<void(CellButton* cell)> onCellRender;  // draws into the cell's `defaultGroup`
        std::function<void(CellButton* cell)> onSelect;      // a cell was tapped
    };
    explicit Gallery(Options options);

    std::vector<CellButton*> getAllCellsObject() const;
    void setNumItems(int numItems);  // shows another list, from its first page on
    void adjustNumItems(int numItems);  // the list has changed; all cells are drawn anew
    void select(CellButton* cell);   // as if it had been tapped

    platform::Ref<lib::PagerSlideView> scrollView;

private:
    platform::Ref<platform::DisplayObject> newCell(const lib::PagerSlideViewCell& cell);
    void centreContent();

    Options options;
    platform::Ref<DotPager> dots;
};

}  // namespace app
