#include "app/ui/helper/gallery.h"

#include "app/ui/components/dot_pager_for_pager_slide_view.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/ui/component/ruvo_button.h"

namespace app {

namespace screen = lib::screen;
using lib::PagerSlideView;

Gallery::Gallery(Options given) : options(std::move(given)) {
    scrollView = add<PagerSlideView>(PagerSlideView::Options{
        .width = options.width,
        .height = options.height,
        .rows = options.row,
        .columns = options.column,
        .total = options.numItems,
        .paddings = options.paddings,
        .lazyLoading = options.isLazyLoading,
        .autoBlank = options.autoBlank,
    });
    scrollView->addFlipListener(options.flipSound);
    scrollView->setPosition(screen::CX, screen::CY);
    dots = add<DotPager>();
    dots->onSelectPage = [this](int page) { scrollView->swithToPageImmediatly(page); };
    scrollView->attachPagerRender(
        [this] { dots->render(scrollView->getCurrentPageNo(), scrollView->getTotalPageNum()); });
    scrollView->attachCellRender([this](const lib::PagerSlideViewCell& cell) { return newCell(cell); });
    scrollView->render();

    const PagerSlideView::Boundary& boundary = scrollView->getBoundary();
    dots->setPosition(screen::CX, (boundary.yMax - boundary.paddingY + scrollView->y() + screen::B) / 2);
    centreContent();
}

// The owner places the gallery by its middle.
void Gallery::centreContent() {
    platform::Point middle = localBounds().centre();
    for (const auto& child : lib::groupToArray(this)) child->translate(-middle.x, -middle.y);
}

platform::Ref<platform::DisplayObject> Gallery::newCell(const lib::PagerSlideViewCell& cell) {
    auto button = lib::ui::newGroupButton({
        .overScale = options.cellOverScale,
        .type = lib::ui::ButtonType::ruvoButton,
        .canMoved = true,
    });
    button->id = cell.index;
    button->setPosition(cell.x, cell.y);
    button->onEvent = lib::ui::tapThen(options.tapSound, [this, cell = button.get()] { select(cell); });
    if (options.onCellRender) options.onCellRender(button);
    if (cell.index >= options.numItems) lib::Component::disable<lib::RuvoButton>(button);
    return button;
}

void Gallery::select(CellButton* cell) {
    if (options.onSelect) options.onSelect(cell);
}

void Gallery::adjustNumItems(int numItems) {
    options.numItems = numItems;
    scrollView->adjustCellNum(numItems);
}

void Gallery::setNumItems(int numItems) {
    adjustNumItems(numItems);
    scrollView->swithToPageImmediatly(1);
}

std::vector<Gallery::CellButton*> Gallery::getAllCellsObject() const {
    std::vector<CellButton*> cells;
    for (platform::DisplayObject* each : scrollView->getAllCellsObject())
        cells.push_back(static_cast<CellButton*>(each));
    return cells;
}

}  // namespace app
