#include "app/ui/scene_editor_gallery/scene_editor_gallery.h"

#include "app/lib/image.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/screen_furniture.h"
#include "app/ui/scene_build/pages/operation_preview.h"
#include "app/ui/scene_build/records/saved_data_manager.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_editor_gallery/command_text.h"
#include "app/ui/status/gallery_entry_select.h"
#include "app/ui/status/loading.h"
#include "lib/assets.h"
#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/action_trail.h"
#include "lib/system/logger.h"
#include "lib/system/settings.h"
#include "lib/ui/component/ruvo_button.h"
#include "lib/ui/popup.h"
#include "platform/dialogs/alert.h"

namespace app {

namespace screen = lib::screen;
using furniture::Corner;
using platform::Folder;
using platform::Point;

namespace {

constexpr double packPictureWidth = 600, packPictureHeight = 420;
constexpr double settleTime = 500;
constexpr int firstComponentTab = 6;  // what is authored there begins without marbles

}  // namespace

EditorGalleryScene::EditorGalleryScene() = default;
EditorGalleryScene::~EditorGalleryScene() = default;

void EditorGalleryScene::onCreate() {
    lib::pushAction("Enter scene editor gallery");
    sndMgr->startCommonBg();
    lib::addFullScreenColorBackground(view(), platform::Color::fromHex("#3193a1"));
    savedDataMgr = std::make_shared<EditorSavedDataManager>();
    CourseGrids::Options options;
    for (int tabId = 1; tabId <= EditorSavedDataManager::numTabs; ++tabId) options.grids.push_back({tabId, numCards(tabId)});
    options.pageVariable = "editorCoursePageNo";
    options.onCellRender = [this](int tabId, Card* card) { drawCard(tabId, card); };
    options.onSelect = [this](int tabId, Card* card) { choose(tabId, card); };
    options.onShow = [](int tabId) { lib::logOnScreen(std::to_string(tabId)); };
    grids = platform::make<CourseGrids>(*this, options);
    view()->insert(grids);
    grids->getPageNoInfo();
    addButtons();
    timerMgr.setTimeout(200, [] { loading::destroy(); });
}

void EditorGalleryScene::onDestroy() {
    grids = nullptr;
    uploadButton = nameField = veil = nullptr;
}

int EditorGalleryScene::numCards(int tabId) const {
    return 1 + static_cast<int>(savedDataMgr->list[static_cast<std::size_t>(tabId - 1)].size());
}

void EditorGalleryScene::redraw(int tabId) { grids->grid(tabId).adjustNumItems(numCards(tabId)); }

// ---- Cards: the first of a tab begins a machine, the others show what is on its list ----

void EditorGalleryScene::drawCard(int tabId, Card* card) {
    const auto& entries = savedDataMgr->list[static_cast<std::size_t>(tabId - 1)];
    if (card->id > static_cast<int>(entries.size())) return;
    if (card->id == 0) {
        card->name = "add course";
        card->defaultGroup->insert(image::newImageRect(lib::image("/scene/select/add-big.png")));
        return;
    }
    const Place place{tabId, card->id - 1};
    const EditorItem item = itemAt(place);
    card->name = "course " + item.target;
    if (auto thumb = furniture::fittingPicture(item.thumbPath(), Folder::documents, packPictureWidth, packPictureHeight))
        card->defaultGroup->insert(thumb);
    else
        lib::logOnScreen(item.target + " has no picture");
    if (isCommandMode) return lib::Component::disable<lib::RuvoButton>(card);
    const Point size = CourseGrids::cardSize();
    auto name = card->defaultGroup->add<platform::Text>(item.target, platform::TextOptions{"sans", 72});
    name->setFillColor({0, 0, 0, 1});
    name->setPosition(0, 0.45 * size.y);
    addCardButtons(place, card);
}

void EditorGalleryScene::addCardButtons(Place place, Card* card) {
    constexpr double touchSize = 140, inset = 64;
    const Point corner = CourseGrids::cardSize() * 0.5;
    auto add = [&](const char* name, const char* picture, Point at, std::function<void()> act) {
        furniture::addButton(*this, card, at, {name, picture, 0.95, 0, std::move(act), touchSize})->setAlpha(0.7);
    };
    const double top = inset - corner.y, left = inset - corner.x;
    const std::string target = itemAt(place).target;
    add("clone", "/buttons/clone.png", {left, top}, [this, place] { restTouch([this, place] { cloneCourse(place); }); });
    add("move", "/buttons/flipx.png", {left + touchSize, top}, [this, target, card] { editName(target, card); });
    add("delete", "/buttons/delete.png", {left + 2 * touchSize, top}, [this, target] { askToDelete(target); });
    add("keep", "/buttons/layer_to_front.png", {-left, top}, [this, place] { restTouch([this, place] { copyToGallery(place); }); });
    add("replay", "/scene/gallery/movie.png", {left, top + touchSize},
        [this, place] { openReplay(*this, itemAt(place).dataPath(), Folder::documents); });
}

void EditorGalleryScene::choose(int tabId, Card* card) {
    grids->setPageNoInfo();
    sndMgr->tap();
    if (card->id > 0) return openPopup({tabId, card->id - 1}, card);
    releaseAnimate(transMgr, card, [this, tabId] { createCourse(tabId); }, 1.05);
}

void EditorGalleryScene::createCourse(int tabId) {
    MakersItem item{savedDataMgr, std::make_shared<EditorItem>(savedDataMgr->createSavedItem(tabId))};
    item.isLauncher = tabId >= firstComponentTab;
    build(item);
}

void EditorGalleryScene::openPopup(Place place, Card* card) {
    const EditorItem item = itemAt(place);
    auto edit = [this, item] { build(MakersItem{savedDataMgr, std::make_shared<EditorItem>(item), item.dataPath()}); };
    auto editClone = [this, item] {
        auto copy = std::make_shared<EditorItem>(savedDataMgr->createSavedItem(item.tabId));
        build(MakersItem{savedDataMgr, copy, item.dataPath()});
    };
    auto play = [this, item](CourseMode mode) {
        return [this, item, mode] { build(CourseData{item.target, mode, item.dataPath(), Folder::documents}); };
    };
    auto popup = gallery_entry_select::create(*this, {.onEdit = edit,
                                                      .onCloneEdit = editClone,
                                                      .onTutorial1 = play(CourseMode::strict),
                                                      .onTutorial2 = play(CourseMode::free),
                                                      .onTutorial3 = play(CourseMode::totallyFree)});
    view()->insert(popup);
    popup->popupFrom(card->contentBounds().centre());
}

void EditorGalleryScene::build(const SceneData& sceneData) {
    BuildScene::open(scene_info::build(sceneData, scene_info::editorGallery()));
}

void EditorGalleryScene::switchMode(const std::string& mode) {
    isCommandMode = mode == "command";
    for (int tabId = 1; tabId <= EditorSavedDataManager::numTabs; ++tabId) grids->grid(tabId).scrollView->refresh();
}

// ---- The list ----

EditorItem EditorGalleryScene::itemAt(Place place) const {
    const auto& entries = savedDataMgr->list[static_cast<std::size_t>(place.tabId - 1)];
    return savedDataMgr->getItemInfo(entries.at(static_cast<std::size_t>(place.index)), place.tabId);
}

std::optional<EditorSavedDataManager::Place> EditorGalleryScene::placeOf(const std::string& name) const {
    for (int tabId = 1; tabId <= EditorSavedDataManager::numTabs; ++tabId) {
        const auto& entries = savedDataMgr->list[static_cast<std::size_t>(tabId - 1)];
        for (std::size_t i = 0; i < entries.size(); ++i)
            if (entries[i].target == name) return Place{tabId, static_cast<int>(i)};
    }
    return {};
}

bool EditorGalleryScene::cloneCourse(Place place) {
    const EditorItem source = itemAt(place), copy = savedDataMgr->createSavedItem(place.tabId);
    if (!copyMachine(source.dir, Folder::documents, copy.dir)) return false;
    savedDataMgr->addTo(place.index, {copy.id, copy.target}, place.tabId);
    lib::logOnScreen("Clone <" + source.target + "> to <" + copy.target + "> completed!");
    redraw(place.tabId);
    return true;
}

void EditorGalleryScene::deleteCourse(Place place) {
    savedDataMgr->deleteItem(place);
    redraw(place.tabId);
}

bool EditorGalleryScene::switchCourse(const std::string& a, const std::string& b) {
    const auto first = placeOf(a), second = placeOf(b);
    if (a == b || !first || !second) return false;
    savedDataMgr->switchItems(*first, *second);
    for (const Place& place : {*first, *second}) redraw(place.tabId);
    return true;
}

// A copy of the other one makes room, changes places with the machine, and goes.
bool EditorGalleryScene::switchCourse2(const std::string& name, const std::string& before) {
    const auto moved = placeOf(name), next = placeOf(before);
    if (name == before || !moved || !next || !cloneCourse(*next)) return false;
    const std::string copy = itemAt(*next).target;
    switchCourse(name, copy);
    deleteCourse(*placeOf(copy));
    return true;
}

void EditorGalleryScene::askToDelete(const std::string& name) {
    ask("Course", "Delete " + name + "?", [this, name] {
        if (const auto place = placeOf(name)) deleteCourse(*place);
    });
}

// A second press closes the field.
void EditorGalleryScene::editName(const std::string& name, Card* card) {
    if (nameField && !nameField->isRemoved()) return nameField->removeSelf();
    auto field = view()->add<NameField>(name);
    field->setPosition(card->contentBounds().centre());
    field->onEnded = [this, name, field = field.get()](const std::string& typed) {
        if (field->isRemoved()) return;
        restTouch([this, name, typed, kept = platform::Ref<platform::DisplayObject>(field)] {
            kept->removeSelf();
            lib::logOnScreen(switchCourse2(name, typed) ? "Swap ok!" : "Swap failed!");
        });
    };
    nameField = field;
}

void EditorGalleryScene::copyToGallery(Place place) {
    const std::string name = lib::getUID(12);
    if (copyMachine(itemAt(place).dir, Folder::documents, "data/" + name))
        SavedDataManager().add({{"name", name}, {"uploaded", false}, {"type", "offical"}});
}

// ---- The makers' server ----

void EditorGalleryScene::ask(const std::string& title, const std::string& question, std::function<void()> onYes) {
    platform::showAlert(title, question, {"NO", "YES"},
                        [screen = platform::Weak<platform::Group>(view()), onYes = std::move(onYes)](int button) {
                            if (button == 2 && screen && !screen->isRemoved()) onYes();
                        });
}

void EditorGalleryScene::upload() {
    const std::vector<upload_helper::File> files = savedDataMgr->getFiles();
    auto end = [this, shown = platform::Weak<platform::Group>(view())] {
        if (!shown || shown->isRemoved()) return;
        uploadButton->setVisible(true);
        stopTouch(false);
    };
    if (files.empty()) return lib::logOnScreen("Upload error!");
    stopTouch(true);
    upload_helper::uploadFiles(
        files,
        {.url = lib::settings().authoringURL, .type = "pomi_zentra", .id = savedDataMgr->typeName + "_" + lib::getUID(12)},
        {.onStart = [this] { uploadButton->setVisible(false); },
         .onDone =
             [end] {
                 lib::logOnScreen("Upload ok!");
                 platform::startTimer(1000, end);
             },
         .onFail =
             [end](const std::string& error) {
                 lib::logOnScreen("Upload error! " + error);
                 end();
             }});
}

void EditorGalleryScene::download() {
    loading::start(settleTime, [this] {
        savedDataMgr->downloadCoursesFromServer(
            lib::settings().authoringURL, {.onComplete =
                                               [] {
                                                   lib::logOnScreen("Download complete!");
                                                   gotoScene(scene_info::home());
                                               },
                                           .onBlock =
                                               [](const std::string& error) {
                                                   lib::logOnScreen(error);
                                                   loading::destroy();
                                               }});
    });
}

void EditorGalleryScene::stopTouch(bool value) {
    if (veil) veil->removeSelf();
    veil = nullptr;
    if (!value) return;
    auto cover = lib::addVeil(view());
    cover->name = "veil";
    veil = cover;
}

void EditorGalleryScene::restTouch(std::function<void()> work) {
    stopTouch(true);
    timerMgr.setTimeout(10, std::move(work));  // it may remove the button that asked for it
    timerMgr.setTimeout(settleTime, [this] { stopTouch(false); });
}

// ---- The way out ----

void EditorGalleryScene::addButtons() {
    const double reach = furniture::margin() + 76;
    uploadButton = furniture::addButton(
        *this, view(), Corner::topRight, {"upload", "/scene/webview/ui7-icon-5-2.png", 0.95, 0, [this] {
            ask("Upload", "要上传教程数据吗？注意这将替换服务器上的数据!", [this] { upload(); });
        }});
    furniture::addButton(*this, view(), Point{screen::L + reach, screen::B - reach},
                         {"download", "/scene/webview/ui7-icon-3-2.png", 0.95, 0, [this] {
                              ask("Course", "下载现有教程数据？注意这将替换本机创作的教程!", [this] { download(); });
                          }});
    auto leave = [this] {
        grids->setPageNoInfo();
        loading::start(500, [] { gotoScene(scene_info::home()); });
    };
    furniture::addButton(*this, view(), Corner::topLeft, {"back", "/buttons/back.png", 0.95, 1.2, leave});
}

}  // namespace app
