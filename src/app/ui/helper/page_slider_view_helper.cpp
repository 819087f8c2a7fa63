#include "app/ui/helper/page_slider_view_helper.h"

#include "app/ui/components/number_pager_for_pager_slide_view.h"
#include "lib/screen.h"

namespace app {

namespace screen = lib::screen;
using lib::PagerSlideView;

PageSliderView::PageSliderView(Options options) {
    double side = 150 - screen::L, ends = 300 - screen::T;
    scrollView = add<PagerSlideView>(PagerSlideView::Options{
        .width = screen::RW,
        .height = screen::RH,
        .rows = options.rows,
        .columns = options.columns,
        .total = options.total,
        .paddings = options.paddings.value_or(PagerSlideView::Paddings{side, side, ends, ends}),
        .lazyLoading = true,
        .autoBlank = true,
    });
    scrollView->setPosition(screen::CX, screen::CY);

    number = add<NumberPager>(65, " / ");
    scrollView->attachPagerRender([view = scrollView.get(), pager = number.get()] {
        pager->render(view->getCurrentPageNo(), view->getTotalPageNum());
    });
    scrollView->addFlipListener(std::move(options.flipSound));
    scrollView->attachCellRender([draw = std::move(options.renderCell)](const lib::PagerSlideViewCell& cell) {
        auto group = platform::make<platform::Group>();
        group->setPosition(cell.x, cell.y);
        if (draw) draw(group, cell);
        return platform::Ref<platform::DisplayObject>(group);
    });
    scrollView->render();

    const PagerSlideView::Boundary& boundary = scrollView->getBoundary();
    number->setPosition(screen::CX, (boundary.yMax - boundary.paddingY + scrollView->y() + screen::B) / 2);
    if (options.pageNo != 1) scrollView->swithToPage(options.pageNo);
}

}  // namespace app
