#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/ui/scene_build/bench/world_view.h"
#include "app/ui/scene_build/scripts/i_work_bench.h"
#include "platform/files/folder.h"

namespace app {

class BenchBackground;
class MachineManager;
struct BenchTheme;
struct Creation;

// A machine in its world, as every bench has it: one to build on, one that only shows it, one that plays it back.
class BaseBench : public IWorkBench {
public:
    ~BaseBench() override;

    std::unique_ptr<WorldView> world;
    std::unique_ptr<MachineManager> machineMgr;

    platform::Group* workGroup() const override { return world->workGroup.get(); }
    platform::Group* playerGroup() const override { return world->playerGroup.get(); }
    platform::DisplayObject* gridCoordinate() const override { return world->gridCoordinate.get(); }
    GodotLoaderExt* worldLoader() const override { return worldLevel.get(); }
    platform::DisplayObject* worldOrigin() const override;
    std::vector<parts::Base*> worldResetWalls() const override;
    platform::Bounds getWorkRangeBounds() const override { return world->workGroupRange->contentBounds(); }
    void resetWorkGroup(const lib::Pose& view) override { world->resetWorkGroup(view); }
    void restrictToRange() override { world->restrictToRange(); }
    platform::Point getWorkGroupPinchOffset() const override { return world->getWorkGroupPinchOffset(); }

    void switchTheme(BenchBackground& background, const BenchTheme& theme, bool skipMaterials = false);

    // Draws a creation's picture into a file: what of the machine lies within thumbFrame().
    bool captureThumb(const std::string& file, platform::Folder folder) {
        return savePicture(file, folder, thumbFrame());
    }

protected:
    struct Frame {
        platform::Bounds seen;  // a piece of the screen
        double scale;           // of the picture
    };
    virtual Frame thumbFrame() const;  // the machine, or the neighbourhood of its launcher
    platform::Bounds wholeMachine() const;  // on the screen, with ropes, ears and spikes
    // As large as it takes for this piece of the screen to fill a picture, unless the machine would be larger than
    // `mostScale`.
    Frame frameAround(const platform::Bounds& piece, double mostScale) const;
    bool savePicture(const std::string& file, platform::Folder folder, const Frame& frame);
    static constexpr double thumbSize = 0.35;  // of the screen
    static constexpr double barHeight = 318;   // the bar's; the world ends above it, whether there is one or not

    BaseBench();
    using Callback = std::function<void()>;
    void initWorld(std::unique_ptr<MachineManager> machine);  // after `world`
    void showAsSaved(const Creation& creation);
    // Writes a creation with its picture and puts it on the player's list. After a failure the player is told, and the
    // callback comes when that is read. `serverId`: where it comes from, "" = made here.
    void save(const std::string& dir, const Creation& creation, const std::string& serverId, const Callback& onSuccess,
              Callback onFailure);
    platform::Bounds launcherBounds(platform::Point range) const;  // on the screen

private:
    void createWorldResetWalls();

    std::unique_ptr<GodotLoaderExt> worldLevel;
    std::vector<platform::Ref<parts::Base>> resetWalls;
};

}  // namespace app
