#pragma once

#include <functional>
#include <optional>

#include "lib/ui/views/pager_slide_view.h"
#include "platform/display/display.h"

namespace app {

class NumberPager;

// A whole-screen grid with its page number below.
class PageSliderView : public platform::Group {
public:
    struct Options {
        int total = 0;
        int rows = 2, columns = 2;
        std::optional<lib::PagerSlideView::Paddings> paddings;
        int pageNo = 1;                    // the page to begin with
        std::function<void()> flipSound;
        // Draws a cell into its group. Cells from `total` on have no record.
        std::function<void(platform::Group* group, const lib::PagerSlideViewCell& cell)> renderCell;
    };
    explicit PageSliderView(Options options);
    platform::Ref<lib::PagerSlideView> scrollView;
    platform::Ref<NumberPager> number;
};

}  // namespace app
