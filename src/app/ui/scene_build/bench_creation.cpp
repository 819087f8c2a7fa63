// The creation on a bench: opening, saving, its picture, and the launcher that it begins with.
#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/creation.h"
#include "app/ui/scene_build/creation_store.h"
#include "app/ui/scene_build/custom_page.h"
#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/launcher_record.h"
#include "app/ui/scene_build/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/work_bench.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "lib/system/language_helper.h"
#include "platform/log.h"
#include "platform/native.h"
#include "platform/texture.h"

namespace app {

using platform::Point;
namespace screen = lib::screen;

namespace {

constexpr double thumbScale = 0.35;  // of the screen

bool isFromDocuments(const PartRecord& record) { return record.baseDir == platform::Folder::documents; }

}  // namespace

bool WorkBench::edit(const SceneData& sceneData) {
    std::optional<Creation> creation = Creation::load(sceneData.dataPath, sceneData.systemBaseDir);
    if (!creation) {
        platform::log("creation can't be read: " + sceneData.dataPath);
        return false;
    }
    edit(*creation);
    dataCourseName = creation->fromTpl;
    dataEditTimes = creation->editTimes + 1;
    return true;
}

void WorkBench::edit(const Creation& creation) {
    std::vector<PartRecord> records;
    for (PartRecord record : creation.parts) {
        if (record.script == "boundary" && !lib::appConfig().testMode) continue;  // tells where a course may be built
        catalogue().replaceParams(record);
        records.push_back(std::move(record));
    }
    machineMgr->edit(records);
    world->resetWorkGroup(creation.view);
    machineMgr->updateObjectsView();
}

void WorkBench::quickSave(const std::string& dir, std::function<void()> onSuccess, std::function<void()> onFailure) {
    Creation creation;
    creation.parts = machineMgr->toData();
    if (creation.parts.empty()) return onFailure();
    creation.view = world->view();
    creation.fromTpl = dataCourseName;
    creation.editTimes = dataEditTimes;

    save(dir, creation, "", onSuccess, std::move(onFailure));
}

void WorkBench::genDownloadData(Creation creation, const std::string& serverId, const std::string& dir,
                                std::function<void()> onSuccess, std::function<void()> onFailure) {
    constexpr double margin = 32;
    creation.view = world->fitted(launcherBounds(config::worldPreviewRange()), {screen::RW - margin, screen::RH - margin}, 1);
    creation.fromTpl = "dw_" + serverId;
    save(dir, creation, serverId, onSuccess, std::move(onFailure));
}

void WorkBench::save(const std::string& dir, const Creation& creation, const std::string& serverId,
                     const Callback& onSuccess, Callback onFailure) {
    bool isTest = std::any_of(creation.parts.begin(), creation.parts.end(), isFromDocuments);
    creation_store::Entry entry{isTest && serverId.empty() ? "test" : "offical", !serverId.empty(), serverId};
    auto drawThumb = [this](const std::string& file) { return saveThumb(file, platform::Folder::documents); };
    if (creation_store::save(dir, creation.toJson(), entry, drawThumb)) return onSuccess();
    platform::showAlert("", lib::localText("alert_text", "save_hint"), {"OK"},
                        [onFailure = std::move(onFailure)](int) { onFailure(); });
}

platform::Bounds WorkBench::launcherBounds(Point range) const {
    return machineMgr->getLauncherCenteringBounds({.width = range.x, .height = range.y});
}

bool WorkBench::saveThumb(const std::string& file, platform::Folder folder) {
    platform::Bounds seen = launcherBounds(config::worldCaptureRange());
    lib::Pose view = world->view();
    lib::Pose small = world->fitted(seen, {screen::RW * thumbScale, screen::RH * thumbScale}, 1);

    Point from = workGroup()->contentToLocal({seen.xMin, seen.yMin}), to = workGroup()->contentToLocal({seen.xMax, seen.yMax});
    double factor = small.xScale / view.xScale;
    platform::CaptureOptions options;
    options.area = {from.x, from.y, to.x, to.y};
    options.pixelWidth = std::max(1, static_cast<int>(std::lround(seen.width() * factor)));
    options.pixelHeight = std::max(1, static_cast<int>(std::lround(seen.height() * factor)));
    for (parts::Base* part : machineMgr->list()) part->onSavedView(true);
    workGroup()->setViewZoom(small.xScale);  // outlines are as wide as on the screen
    bool isSaved = platform::savePng(playerGroup(), file, folder, options);
    workGroup()->setViewZoom(view.xScale);
    for (parts::Base* part : machineMgr->list()) part->onSavedView(false);
    return isSaved;
}

// ---- Launchers ----

void WorkBench::onMarbleSelectedComplete(const std::vector<PartRecord>& marbles, const LauncherInfo& launcher) {
    constexpr double firstZoom = 0.75, shift = 0.2;
    Creation creation;
    creation.parts = {constructFakeLancherData(marbles, launcher)};
    Point middle = playerGroup()->contentToLocal({screen::CX, screen::CY});
    creation.parts[0].transform = {middle.x, middle.y};
    creation.view = world->view();
    edit(creation);

    // The launcher stands up and left, with room for what the marbles will roll on.
    world->zoomAbout(firstZoom, {screen::CX, screen::CY});
    world->translateWorkGroup(-shift * screen::RW, -shift * screen::RH);
    machineMgr->updateObjectsView();
}

void WorkBench::onMarbleLauncherEdit(parts::Base* launcher) { customPage.onMarbleLauncherSelect(launcher); }

void WorkBench::onMarbleEditedComplete(const std::vector<PartRecord>& marbles, parts::Base* edited,
                                       const LauncherInfo& launcher) {
    PartRecord record = constructFakeLancherData(marbles, launcher), old = edited->toData();
    record.transform = old.transform;
    record.isFixed = old.isFixed;
    parts::Base* made = machineMgr->makePart(record);
    if (!made) return;
    machineMgr->removeAndRepin(edited);
    machineMgr->active(made);
    machineMgr->commitEdit("New drag", made);
}

}  // namespace app
