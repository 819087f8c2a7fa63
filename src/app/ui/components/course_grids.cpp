/*
 * Stacks one Gallery for each grid at the middle of the screen and lets the tabs decide which is
 * visible. A tab chosen by the player goes through show(), which drops the new grid into place.
 * Choosing the first grid is not done on construction but by getPageNoInfo, which restores the tab
 * and pages that setPageNoInfo stored in variables.
 */
#include "app/ui/components/course_grids.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "lib/assets.h"
#include "lib/screen.h"

namespace app {

using platform::Point;
namespace screen = lib::screen;

namespace {

constexpr char cardImage[] = "/scene/select/select_base.png";

}  // namespace

// The loop reads `options`, since `given` has been moved from. The scene is kept by reference and
// has to outlive this group.
CourseGrids::CourseGrids(MyScene& scene, Options given) : scene(scene), options(std::move(given)) {
    std::vector<int> tabIds;
    for (const Grid& grid : options.grids) {
        createSelectContainer(grid);
        tabIds.push_back(grid.tabId);
    }
    selectPanel = add<TabPanel>(scene.tapSound(), tabIds);
    selectPanel->setVisible(tabIds.size() > 1);
    selectPanel->onSelect = [this](int tabId) { show(tabId, true); };
}

CourseGrids::~CourseGrids() = default;

Point CourseGrids::cardSize() { return *image::getImageInfo(lib::image(cardImage)); }

void CourseGrids::createSelectContainer(const Grid& grid) {
    constexpr double wide = 3.8;  // in cards
    const Point card = cardSize();
    Gallery::Options made;
    made.width = screen::AW;
    made.height = screen::AH;
    made.numItems = grid.numItems;
    made.row = grid.row;
    // With cards 200 wide the limit is 760: a wider screen gets `wideColumn`, one of exactly 760
    // still gets `column`.
    made.column = screen::RW > wide * card.x ? grid.wideColumn : grid.column;
    made.paddings.cellW = card.x * grid.cellScale.x;
    made.paddings.cellH = card.y * grid.cellScale.y;
    made.isLazyLoading = made.autoBlank = true;
    made.flipSound = [this] { scene.sndMgr->flip(); };
    // The card's picture goes in first, then the owner's callback adds its own content. That
    // callback and onSelect are called unchecked and must be set; only onShow may stay empty.
    made.onCellRender = [this, grid](Gallery::CellButton* each) {
        auto picture = image::newImageRect(lib::image(cardImage));
        picture->setScale(grid.cellScale.x, grid.cellScale.y);
        each->defaultGroup->insert(picture);
        options.onCellRender(grid.tabId, each);
    };
    made.onSelect = [this, id = grid.tabId](Gallery::CellButton* each) { options.onSelect(id, each); };
    auto container = platform::make<Gallery>(made);
    container->setPosition(screen::CX, screen::CY);
    insert(container);
    selectContainers.emplace(grid.tabId, container);
}

// The owner hears of the change through onShow before the drop begins.
void CourseGrids::show(int tabId, bool drops) {
    constexpr double dropTime = 800, dropsFrom = 0.1;  // of the screen, below its upper edge
    for (auto& [id, container] : selectContainers) {
        // A drop that is still running would go on moving its grid after the reset below, so it is
        // ended first.
        scene.transMgr.cancel(container.get());
        container->setPosition(screen::CX, screen::CY);
        container->setVisible(id == tabId);
    }
    if (options.onShow) options.onShow(tabId);
    if (!drops) return;
    Gallery& chosen = grid(tabId);
    // If the upper edge is 0 and the height 1000, the grid starts at 100 and springs to the centre
    // from there.
    chosen.setY(screen::T + dropsFrom * screen::RH);
    scene.transMgr.add(&chosen, {{platform::Field::y, screen::CY}},
                       {.time = dropTime, .easing = platform::ease::outElastic});
}

// Each grid's page is stored under the variable's name plus its tab id, the current tab under the
// name alone: with "p", tab 2 uses "p2". Screens that should not share pages need different names.
void CourseGrids::setPageNoInfo() const {
    for (const auto& [id, container] : selectContainers)
        setVariable(options.pageVariable + std::to_string(id), container->scrollView->getCurrentPageNo());
    setVariable(options.pageVariable, current());
}

void CourseGrids::getPageNoInfo() {
    for (const auto& [id, container] : selectContainers)
        container->scrollView->swithToPageImmediatly(getVariable(options.pageVariable + std::to_string(id)));
    // Without a stored tab the first grid is taken, so there must be at least one. The panel is
    // set before show(), which asks it for the current tab.
    selectPanel->setCurrent(getVariable(options.pageVariable, options.grids.front().tabId));
    show(current(), false);
}

}  // namespace app
