#include "app/ui/scene_build/bench/preview_work_bench.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/machine/preview_machine_manager.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/screen.h"
#include "platform/program/errors.h"

namespace app {

PreviewWorkBench::PreviewWorkBench(platform::Group* parent)
    : PreviewWorkBench(std::make_unique<WorldView>(parent), std::make_unique<PreviewMachineManager>(*this)) {}

PreviewWorkBench::PreviewWorkBench(std::unique_ptr<WorldView> view, std::unique_ptr<MachineManager> machine) {
    world = std::move(view);
    world->translateWorkGroup(0, (lib::screen::RH - config::worldRange().y) / 2 - barHeight);
    world->workGroup->setTouchEnabled(false);
    initWorld(std::move(machine));
}

PreviewWorkBench::~PreviewWorkBench() {
    machineMgr->clearSelf();
    world->workGroup->removeSelf();
}

bool PreviewWorkBench::createPreview(const std::string& dataPath, platform::Folder folder) {
    auto creation = Creation::load(dataPath, folder);
    if (creation) createPreview(*creation);
    return creation.has_value();
}

void PreviewWorkBench::createPreview(const Creation& creation) {
    machineMgr->edit(creation.partsFor(Creation::Purpose::show));
    for (parts::Base* part : machineMgr->list()) {
        if (part->traits().isSkinPin) part->setVisible(false);
        part->onSavedView();
    }
    showAsSaved(creation);
}

void PreviewWorkBench::start() { machineMgr->start(); }
void PreviewWorkBench::stop() { machineMgr->stop(true); }

void PreviewWorkBench::genDownloadData(Creation creation, const std::string& serverId, const std::string& dir,
                                       std::function<void()> onSuccess, std::function<void()> onFailure) {
    constexpr double margin = 32;
    creation.view = world->getAdjustWorkGroupTransformInPlayMode(
        launcherBounds(config::worldPreviewRange()), {lib::screen::RW - margin, lib::screen::RH - margin}, 1);
    creation.fromTpl = "dw_" + serverId;
    save(dir, creation, serverId, onSuccess, std::move(onFailure));
}

bool PreviewWorkBench::genThumbOnTestMode(const std::string& file, platform::Folder folder) {
    return savePicture(file, folder, frameAround(wholeMachine(), world->view().xScale));
}

bool onHiddenBench(const Creation& creation, const std::function<void(PreviewWorkBench&)>& use) {
    auto hidden = platform::make<platform::Group>();
    platform::stage()->insert(0, hidden);
    bool isDone = false;
    platform::guarded([&] {
        PreviewWorkBench bench(hidden);
        bench.createPreview(creation);
        use(bench);
        isDone = true;
    });
    hidden->removeSelf();
    image::clearCachedTexture();
    return isDone;
}

}  // namespace app
