// The creation on a bench: opening, saving, and the launcher that it begins with.
#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/bench/bench_page.h"
#include "app/ui/scene_build/bench/preview_work_bench.h"
#include "app/ui/scene_build/bench/work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/records/creation_store.h"
#include "app/ui/scene_build/records/editor_saved_data_manager.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/records/launcher_record.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/screen.h"
#include "platform/program/log.h"
#include "pomi_services/common/native_alert.h"

namespace app {

using platform::Point;
namespace screen = lib::screen;

bool WorkBench::edit(const std::string& dataPath) {
    std::optional<Creation> creation = Creation::load(dataPath, platform::Folder::documents);
    if (!creation) {
        platform::log("creation can't be read: " + dataPath);
        return false;
    }
    edit(*creation);
    machineMgr->noteSaved();
    opened = std::move(*creation);
    opened.parts.clear();
    ++opened.editTimes;
    return true;
}

void WorkBench::beginAs(Creation course, const std::string& name) {
    opened = std::move(course);
    opened.parts.clear();
    opened.fromTpl = name;
    opened.editTimes = 0;
}

void WorkBench::edit(const Creation& creation) {
    machineMgr->edit(creation.partsFor(Creation::Purpose::edit));
    showAsSaved(creation);
    world->restrictToRange();  // creations come from other players, and from wider windows
    findMachine();
}

void WorkBench::findMachine() {
    constexpr double margin = 64, mostZoom = 0.75;
    const platform::Bounds window = getBounds();
    const platform::Bounds inner{window.xMin + margin, window.yMin + margin, window.xMax - margin, window.yMax - margin,
                                 false};
    bool isSeen = false, isThere = false;
    for (const parts::Base* part : machineMgr->list()) {
        if (part->traits().isBoundary) continue;
        isThere = true;
        isSeen = isSeen || part->contentBounds().overlaps(inner);
    }
    if (!isThere || isSeen) return;
    world->resetWorkGroup(world->getAdjustWorkGroupTransformInPlayMode(
        launcherBounds(config::worldPreviewRange()), {inner.width(), inner.height()}, mostZoom, inner.centre()));
    world->restrictToRange();
    machineMgr->updateObjectsView();
}

Creation WorkBench::presentCreation() const {
    Creation present = opened;
    present.parts = machineMgr->toData();
    present.view = world->view();
    present.version = Creation().version;
    return present;
}

void WorkBench::quickSave(const std::string& dir, std::function<void()> onSuccess, std::function<void()> onFailure) {
    const Creation creation = presentCreation();
    if (creation.parts.empty()) return onFailure();
    auto finish = [this, onSuccess = std::move(onSuccess)] {
        machineMgr->noteSaved();
        onSuccess();
    };
    save(dir, creation, "", finish, std::move(onFailure));
}

void WorkBench::quickSave2(EditorSavedDataManager& savedDataMgr, const EditorItem& itemInfo,
                           std::function<void()> onSuccess, std::function<void()> onFailure) {
    constexpr double partsVersion = 3.1, pictureSize = 0.5;  // of the screen
    Creation creation = presentCreation();
    if (creation.parts.empty()) return onFailure();
    creation.version = partsVersion;
    auto drawThumb = [this](const std::string& file) {
        return savePicture(file, platform::Folder::documents, {screen::SCREEN_BOUNDS, pictureSize});
    };
    auto enter = [&](bool) { return savedDataMgr.add({itemInfo.id, itemInfo.target}, itemInfo.tabId); };
    if (!creation_store::saveFiles(itemInfo.dir, creation.toJson(), drawThumb, enter))
        return pomi_services::showAlert("save_hint", std::move(onFailure));
    machineMgr->noteSaved();
    onSuccess();
}

bool WorkBench::captureThumbOnExit(const std::string& dir) {
    const auto creation = Creation::load(dir + "/data.json", platform::Folder::documents);
    bool isDrawn = false;
    if (creation)
        onHiddenBench(*creation, [&](PreviewWorkBench& bench) {
            isDrawn = bench.captureThumb(dir + "/thumb.png", platform::Folder::documents);
        });
    return isDrawn;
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
    constexpr double margin = 64;
    const double covered = getBounds().xMin + margin - playerGroup()->contentBounds().xMin;  // by the bar
    if (isPhone && covered > 0) world->translateWorkGroup(covered, 0);
    machineMgr->updateObjectsView();
}

void WorkBench::onMarbleLauncherEdit(parts::Base* launcher) { customPage.onMarbleLauncherSelect(launcher); }

void WorkBench::onMarbleEditedComplete(const std::vector<PartRecord>& marbles, parts::Base* edited,
                                       const LauncherInfo& launcher) {
    PartRecord record = constructFakeLancherData(marbles, launcher), old = edited->toData();
    record.transform = old.transform;
    record.isFixed = old.isFixed;
    record.params = old.params;
    record.more = old.more;
    if (old.creation.is_object()) {
        old.creation.update(record.creation, true);
        record.creation = std::move(old.creation);
    }
    parts::Base* made = machineMgr->makePart(record);
    if (!made) return;
    machineMgr->checkPin(edited);  // its pins find the new one, which lies above it
    machineMgr->remove(edited, false);
    machineMgr->active(made);
    machineMgr->commitEdit("New drag", made);
}

}  // namespace app
