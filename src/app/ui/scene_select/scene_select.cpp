#include "app/ui/scene_select/scene_select.h"

#include "app/lib/image.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/screen_furniture.h"
#include "app/ui/status/entry_select.h"
#include "app/ui/status/loading.h"
#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/system/action_trail.h"
#include "lib/system/app_config.h"

namespace app {

namespace screen = lib::screen;
using furniture::Corner;

namespace {

constexpr const char* courseCard = "/scene/select/select_base.png";
constexpr const char* newCreation = "free";          // the name of the card that begins one
constexpr const char* selectPage = "selectPageNo";
constexpr double wideSelect = 3.8;                   // in cards
constexpr double pictureWidth = 600, pictureHeight = 420;  // where a card shows its machine

const std::vector<course_info::Course>& courses() { return course_info::group(course_info::courses); }

bool wasLearnt(const course_info::Course& course) {
    platform::Json record = lib::getGameDataValue("courseRecord");
    return record.is_object() && record.contains(course.name);
}

}  // namespace

void SelectScene::onCreate() {
    lib::pushAction("Enter scene select");
    sndMgr->startCommonBg();
    furniture::addBackground(view());
    createSelectContainer();
    getPageNoInfo();
    addButtons();
    timerMgr.setTimeout(200, [] { loading::destroy(); });
}

void SelectScene::createSelectContainer() {
    platform::Point card = *image::getImageInfo(lib::image(courseCard));
    Gallery::Options options;
    options.width = screen::AW;
    options.height = screen::AH;
    options.numItems = static_cast<int>(courses().size());
    options.row = 2;
    options.column = screen::RW > wideSelect * card.x ? 3 : 2;
    options.paddings.cellW = card.x;
    options.paddings.cellH = card.y;
    options.isLazyLoading = options.autoBlank = true;
    options.flipSound = [this] { sndMgr->flip(); };
    options.onCellRender = [this](Gallery::CellButton* each) { drawCard(each, each->id); };
    options.onSelect = [this](Gallery::CellButton* each) { choose(each); };
    grid = view()->add<Gallery>(options);
    grid->setPosition(screen::CX, screen::CY);
}

void SelectScene::drawCard(Gallery::CellButton* card, int number) {
    card->defaultGroup->insert(image::newImageRect(lib::image(courseCard)));
    if (number >= static_cast<int>(courses().size())) return;
    const course_info::Course& course = courses()[number];
    card->name = "course " + course.name;
    std::string picture = course.name == newCreation ? lib::image("/scene/select/add-big.png") : course.imgPath();
    if (auto thumb = furniture::fittingPicture(picture, platform::Folder::resource, pictureWidth, pictureHeight))
        card->defaultGroup->insert(thumb);
}

void SelectScene::choose(Gallery::CellButton* card) {
    setPageNoInfo();
    sndMgr->tap();
    const course_info::Course& course = courses()[card->id];
    if (course.name == newCreation) {
        releaseAnimate(transMgr, card, [this] { build(NewCreation()); }, 1.05);
        return;
    }
    auto popup = entry_select::create(*this, {.isFreeModeEnabled = wasLearnt(course),
                                              .onTutorial1 = [this, course] { open(course, "strict"); },
                                              .onTutorial2 = [this, course] { open(course, "free"); }});
    view()->insert(popup);
    popup->popup(card->contentBounds().centre());
}

void SelectScene::open(const course_info::Course& course, const std::string& mode) {
    build(CourseData{course.name, mode, course.dataPath()});
}

void SelectScene::build(const SceneData& sceneData) {
    const SceneInfo wayBack = scene_info::select(grid->scrollView->getCurrentPageNo());
    loading::start(500, [target = scene_info::build(sceneData, wayBack)] { gotoScene(target); });
}

void SelectScene::addButtons() {
    auto leave = [this] {
        setPageNoInfo();
        loading::start(500, [] { gotoScene(scene_info::home()); });
    };
    furniture::addButton(*this, view(), Corner::topLeft, {"back", "/buttons/back.png", 0.95, 1.2, leave});
    auto create = [this] {
        setPageNoInfo();
        build(NewCreation());
    };
    furniture::addButton(*this, view(), Corner::topRight, {"add", "/buttons/add.png", 0.95, 1.2, create});
}

void SelectScene::setPageNoInfo() { setVariable(selectPage, grid->scrollView->getCurrentPageNo()); }

void SelectScene::getPageNoInfo() { grid->scrollView->swithToPageImmediatly(getVariable(selectPage)); }

}  // namespace app
