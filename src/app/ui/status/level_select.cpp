#include "app/ui/status/level_select.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/components/dot_pager_for_pager_slide_view.h"
#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "lib/ui/ui.h"
#include "lib/ui/views/pager_slide_view.h"

namespace app {

namespace screen = lib::screen;
using platform::Field;
using platform::Point;

namespace {

constexpr const char* pageVariable = "levelSelectPageNo";
constexpr double closeTime = 500;

std::string common(const std::string& name) { return lib::image("/scene/common/" + name); }

platform::Ref<lib::ui::ImageButton> addClose(platform::Group* parent, Point at, std::function<void()> tap,
                                             std::function<void()> close) {
    lib::ui::ButtonOptions options;
    options.defaultImage = common("close.png");
    options.x = at.x;
    options.y = at.y;
    options.onEvent = lib::ui::tapThen(std::move(tap), std::move(close));
    auto button = lib::ui::newButton(options, parent);
    button->name = "close";
    return button;
}

}  // namespace

LevelConfig& levelConfig() {
    static LevelConfig config;
    return config;
}

namespace level_select {
namespace {

void addCell(MyScene& scene, platform::Group* group, int index, const platform::Json& level,
             std::function<void(lib::ui::UiButton*)> choose) {
    auto cell = lib::ui::newGroupButton({.defaultList = {{.name = common("choose-number-bar.png")}},
                                         .type = lib::ui::ButtonType::ruvoButton,
                                         .canMoved = true},
                                        group);
    cell->name = "level";
    auto number = cell->defaultGroup->add<platform::Text>(std::to_string(index),
                                                          platform::TextOptions{lib::appConfig().levelFont, 128});
    number->setPosition(-8, -8);
    if (lib::appConfig().testMode && level.contains("levelId")) {
        const platform::Json& id = level["levelId"];
        auto label = cell->defaultGroup->add<platform::Text>(id.is_string() ? id.get<std::string>() : id.dump(),
                                                             platform::TextOptions{"sans", 50});
        label->setFillColor({1, 0, 0, 1});
        label->setPosition(cell->defaultGroup->child(0)->width() / 2, cell->defaultGroup->child(0)->height() / 2);
    }
    cell->onEvent = lib::ui::tapThen(scene.tapSound(), [choose = std::move(choose), raw = cell.get()] { choose(raw); });
}

void leave(MyScene& scene, lib::Popup* popup, platform::Group* grid, std::function<void()> onClose) {
    popup->controller.stopReceiveTouchEvent(true);
    double above = screen::T - 0.6 * popup->selectGroup->height();
    scene.transMgr.add(popup->veil, {{Field::alpha, 0}}, {.time = closeTime});
    scene.transMgr.add(popup->selectGroup, {{Field::x, screen::CX}, {Field::y, above}, {Field::xScale, 1}, {Field::yScale, 1}},
                       {.time = closeTime, .easing = platform::ease::inExpo, .onComplete = [popup, grid, onClose] {
                            grid->removeSelf();
                            popup->removeSelf();
                            if (onClose) onClose();
                        }});
}

}  // namespace

platform::Ref<lib::Popup> create(MyScene& scene, platform::Group* parent, std::function<void()> onClose) {
    auto popup = parent->add<lib::Popup>(lib::PopupOptions{.transMgr = &scene.transMgr});
    popup->name = "levels";
    auto paper = image::newImageRect(common("choose-paper.jpg"));
    popup->selectGroup->insert(paper);

    const std::vector<platform::Json> levels = levelConfig().levelSetting;
    Point cell = *image::getImageInfo(common("choose-number-bar.png"));
    auto grid = popup->selectGroup->add<lib::PagerSlideView>(lib::PagerSlideView::Options{
        .width = paper->width() - 16,
        .height = paper->height(),
        .rows = 2,
        .columns = 4,
        .total = static_cast<int>(levels.size()),
        .paddings = {0, 0, 40, 40, cell.x + 128, cell.y + 128},
    });
    auto dots = popup->selectGroup->add<DotPager>();
    dots->onImage = common("choose-dian1.png");
    dots->offImage = common("choose-dian2.png");
    dots->setY(0.43 * paper->height());
    dots->onSelectPage = [view = grid.get()](int page) { view->swithToPageImmediatly(page); };

    auto choose = [&scene, popup = popup.get(), view = grid.get(), levels](lib::ui::UiButton* cell, int index) {
        int page = view->getCurrentPageNo();
        setVariable(pageVariable, page);
        releaseAnimate(scene.transMgr, cell, [popup, view, levels, page, index] {
            popup->veil->removeEveryListener();
            platform::Ref<platform::Group> kept(popup), keptView(view);  // whoever hears of it may remove them
            LevelSelect chosen{page, index, levels[index - 1]};
            popup->dispatch(chosen);
            keptView->removeSelf();
        });
    };
    grid->attachPagerRender(
        [view = grid.get(), pager = dots.get()] { pager->render(view->getCurrentPageNo(), view->getTotalPageNum()); });
    grid->addFlipListener([&scene, view = grid.get()] {
        scene.sndMgr->flip();
        levelConfig().levelSelectPage = view->getCurrentPageNo();
    });
    grid->attachCellRender([&scene, levels, choose](const lib::PagerSlideViewCell& cell) {
        auto group = platform::make<platform::Group>();
        group->setPosition(cell.x, cell.y);
        const platform::Json& level = levels[cell.index];
        int index = cell.index + 1;
        if (!level.is_null())
            addCell(scene, group, index, level, [choose, index](lib::ui::UiButton* button) { choose(button, index); });
        return platform::Ref<platform::DisplayObject>(group);
    });
    grid->render();
    if (!levels.empty()) grid->swithToPageImmediatly(getVariable(pageVariable));

    addClose(popup->selectGroup, {paper->width() / 2, -paper->height() / 2}, scene.tapSound(),
             [&scene, popup = popup.get(), view = grid.get(), onClose] { leave(scene, popup, view, onClose); });
    return popup;
}

}  // namespace level_select

}  // namespace app
