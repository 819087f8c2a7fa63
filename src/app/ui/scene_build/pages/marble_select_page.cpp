#include "app/ui/scene_build/pages/marble_select_page.h"

#include "app/lib/scene_helper.h"
#include "app/ui/helper/screen_furniture.h"
#include "app/ui/scene_build/pages/marble_select_steps.h"
#include "app/ui/scene_build/scripts/marbles/component_from_level.h"
#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/io/file_util.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"
#include "lib/system/touch_manager.h"

namespace app {

namespace screen = lib::screen;
using furniture::Corner;
using platform::Group;

namespace {

constexpr int numPages = 3;
constexpr double pageTime = 300;

double besideTheScreen(int direction) { return direction > 0 ? -screen::RW : screen::RW; }

// What is in a launcher that was built before.
struct Contents {
    const Catalogue::MarbleSheet* type = nullptr;
    MarbleRows marbles;
    LauncherInfo launcher{"", {}};
};

const Catalogue::MarbleSheet* typeOf(const std::string& sheetFile) {
    std::string file = lib::file_util::pathinfo(sheetFile).filename;
    for (const Catalogue::MarbleSheet& type : catalogue().marblesList)
        if (type.file == file) return &type;
    return nullptr;
}

const PartRecord* marbleOf(const Catalogue::MarbleSheet& type, const std::string& frame) {
    auto isIt = [&](const PartRecord& row) { return row.params.sheetInfo()->fName == frame; };
    auto found = std::ranges::find_if(type.items, isIt);
    return found == type.items.end() ? nullptr : &*found;
}

Contents getEditedLauncherInfo(const parts::ComponentFromLevel& launcher) {
    Contents contents;
    const parts::Base* shell = nullptr;
    platform::Bounds area;
    bool isFirst = true;
    for (const parts::Base* child : launcher.list()) {
        if (child->traits().isComponentFromLevel) shell = child;
        if (!child->isMarble) continue;
        area.add(child->position());
        auto sheet = child->params().sheetInfo();
        if (isFirst && sheet) contents.type = typeOf(sheet->file);
        isFirst = false;
        if (!contents.type || !sheet || contents.marbles.size() == MarbleLauncherPage::mostMarbles) continue;
        // A launcher from elsewhere may hold a marble twice.
        const PartRecord* row = marbleOf(*contents.type, sheet->fName);
        if (row && std::ranges::count(contents.marbles, row) == 0) contents.marbles.push_back(row);
    }
    if (shell && !area.isEmpty) contents.launcher = {shell->initializeInfo.name, shell->position() - area.centre()};
    return contents;
}

}  // namespace

MarbleSelectPage::MarbleSelectPage(MyScene& scene, Options given) : scene(scene), options(std::move(given)) {
    name = "marble wizard";
    auto blocker = add<Group>();
    furniture::addBackground(blocker);
    // Unlike a popup's veil it leaves fingers to those that hold them, so that a shell can be pulled out fast.
    lib::touchManager().registerObject(blocker, this, [](platform::TouchEvent&) { return true; });
    lib::addTapBlocker(blocker);

    typePage = add<MarbleTypePage>(scene, [this](const Catalogue::MarbleSheet& type) {
        currentPageData = &type;
        onStepEffect(1);
    });
    launcherPage = add<MarbleLauncherPage>(scene, *options.worktable);
    marblePage = add<MarblePage>(scene, [this](bool isFull) { setCanGoToNextStep(isFull); });
    for (Group* each : {static_cast<Group*>(marblePage), static_cast<Group*>(launcherPage)}) {
        each->setX(screen::RW);
        each->setVisible(false);
    }
    addButtons();
    if (options.editedLauncher) edit(*options.editedLauncher);
}

MarbleSelectPage::~MarbleSelectPage() = default;

void MarbleSelectPage::addButtons() {
    auto forward = furniture::addButton(scene, this, Corner::topRight,
                                        {"next", "/buttons/back.png", 0.95, 0, [this] { next(); }, 256});
    forward->defaultImage->setXScale(-1);
    nextButton = forward;
    setCanGoToNextStep(false);
    furniture::addButton(scene, this, Corner::topLeft, {"back", "/buttons/back.png", 0.95, 0, [this] { back(); }});
}

Group* MarbleSelectPage::page(int index) const {
    if (index == 1) return typePage;
    return index == 2 ? static_cast<Group*>(marblePage) : static_cast<Group*>(launcherPage);
}

void MarbleSelectPage::setCanGoToNextStep(bool value) { nextButton->setVisible(value); }

void MarbleSelectPage::next() {
    if (currentIndex < numPages) return onStepEffect(1);
    std::vector<PartRecord> marbles;
    for (const PartRecord* marble : launcherPage->marbles()) marbles.push_back(*marble);
    if (options.onComplete) options.onComplete(marbles, launcherPage->getLauncherInfo());
}

void MarbleSelectPage::back() {
    if (currentIndex > 1) return onStepEffect(-1);
    if (options.onClose) options.onClose();
}

// Nothing can be touched until both pages have arrived.
void MarbleSelectPage::onStepEffect(int direction) {
    Group *from = page(currentIndex), *to = page(currentIndex + direction);
    to->setVisible(true);
    auto arrive = [from, cover = std::make_shared<lib::ScreenCover>()]() mutable {
        from->setVisible(false);
        cover.reset();
    };
    scene.transMgr.add(from, {{platform::Field::x, besideTheScreen(direction)}},
                       {.time = pageTime, .onComplete = arrive});
    scene.transMgr.add(to, {{platform::Field::x, 0}}, {.time = pageTime});
    onPageUpdate(direction);
}

void MarbleSelectPage::onStepNow(int direction) {
    Group *from = page(currentIndex), *to = page(currentIndex + direction);
    from->setX(besideTheScreen(direction));
    from->setVisible(false);
    to->setX(0);
    to->setVisible(true);
    onPageUpdate(direction);
}

void MarbleSelectPage::onPageUpdate(int direction) {
    currentIndex += direction;
    if (currentIndex == 2 && currentPageData) marblePage->refresh(*currentPageData);
    if (currentIndex == 3) launcherPage->refresh(*marblePage->type(), marblePage->selected());
    currentPageData = nullptr;
}

void MarbleSelectPage::edit(const parts::Base& launcher) {
    auto* component = dynamic_cast<const parts::ComponentFromLevel*>(&launcher);
    Contents contents = component ? getEditedLauncherInfo(*component) : Contents{};
    if (contents.marbles.empty()) return;
    currentPageData = contents.type;
    onStepNow(1);
    marblePage->selectMarbles(contents.marbles);
    onStepNow(1);
    launcherPage->show(contents.marbles, contents.launcher);
    onStepNow(-1);
    onStepNow(-1);
    setCanGoToNextStep(false);
}

}  // namespace app
