#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/model/scene_info.h"
#include "app/ui/scene_build/i_work_bench.h"
#include "app/ui/scene_build/part_record.h"
#include "app/ui/scene_build/world_view.h"

namespace app {

class BenchBackground;
class CustomPage;
class MachineManager;
class MyScene;
class PickerTabs;
struct BenchTheme;
struct LauncherInfo;

// The bench on which the player builds and runs a machine: the world with its parts, the bar of pickers, the look of
// building and of playing, and the creation's file.
//
// initialize() sets it up; a bench that only shows or plays a machine replaces the steps that it calls.
class WorkBench : public IWorkBench {
public:
    WorkBench(MyScene& scene, CustomPage& page);
    ~WorkBench() override;
    virtual void initialize(const SceneData& sceneData);
    void clearSelf();  // the screen goes

    MyScene& ctx;
    CustomPage& customPage;
    std::unique_ptr<MachineManager> machineMgr;
    std::unique_ptr<WorldView> world;
    std::unique_ptr<PickerTabs> tabs;  // none on a bench that only shows

    // ---- What the machine and its tools see ----

    platform::Group* workGroup() const override { return world->workGroup.get(); }
    platform::Group* playerGroup() const override { return world->playerGroup.get(); }
    platform::DisplayObject* gridCoordinate() const override { return world->gridCoordinate.get(); }
    platform::Group* toolGroup() const override { return tools.get(); }
    platform::Group* alignGroup() const override { return guides.get(); }
    GodotLoaderExt* worldLoader() const override { return worldLevel.get(); }
    platform::DisplayObject* worldOrigin() const override;
    std::vector<parts::Base*> worldResetWalls() const override;
    platform::Bounds getBounds() const override { return bounds; }
    platform::Bounds getWorkRangeBounds() const override { return world->workGroupRange->contentBounds(); }
    void resetWorkGroup(const lib::Pose& view) override { world->resetWorkGroup(view); }
    void restrictToRange() override { world->restrictToRange(); }
    bool checkCurrentTabHasColor() const override;
    void showOrHideColorPanel(bool show) override;
    void onMarbleLauncherEdit(parts::Base* launcher) override;
    BuildSoundManager* sndMgr() const override;
    lib::TimerManager* timerMgr() const override;
    lib::TransitionManager* transMgr() const override;

    // ---- Play mode ----

    void start();
    void stop();
    void hide();  // the bar slides out
    void show();

    // ---- Looks ----

    static bool isBuildInDarkMode();     // of all benches, until the program ends
    void onSwitchThemeButtonTouch();     // lets the player choose the look of the run
    void onSwitchThemeButtonTouch2();    // day or night while building
    void setPlayModeTheme(const std::string& name);

    // ---- The creation ----

    // Opens a saved creation. False when its file can't be read: the bench stays empty.
    bool edit(const SceneData& sceneData);
    // Writes the machine and its picture into the folder ("data/NAME") and puts it on the player's list. An empty machine
    // is not written. After a failure the player is told, and the callback comes when that is read.
    void quickSave(const std::string& dir, std::function<void()> onSuccess, std::function<void()> onFailure);
    // Draws the machine's picture into a file.
    bool saveThumb(const std::string& file, platform::Folder folder) const;

    // The marble wizard is done: a new creation begins with this launcher, or an old launcher is replaced by it.
    void onMarbleSelectedComplete(const std::vector<PartRecord>& marbles, const LauncherInfo& launcher);
    void onMarbleEditedComplete(const std::vector<PartRecord>& marbles, parts::Base* edited, const LauncherInfo& launcher);

protected:
    virtual std::unique_ptr<MachineManager> onCreateMachineManger();
    virtual void createCourse(const SceneData& sceneData) {}
    virtual void getMissionInfo(const SceneData& sceneData) {}  // before the pickers are made
    virtual void onMissionComplete(platform::Group* marblesGroup);

private:
    void createEnvironment();
    void createLayout();
    void initWorld();
    void createWorldResetWalls();
    void switchTheme(BenchBackground& holder, const BenchTheme& theme, bool withMaterials);
    const BenchTheme& themeOfRun() const;

    std::unique_ptr<BenchBackground> bkg, bkgImage2;  // while building, while playing
    platform::Ref<platform::Group> tools, guides;
    std::unique_ptr<GodotLoaderExt> worldLevel;
    std::vector<platform::Ref<parts::Base>> resetWalls;
    platform::Bounds bounds;
    const BenchTheme* currentPlayModeTheme = nullptr;
    lib::TimerManager runTimers;  // cancelled at every stop

    int dataEditTimes = 0;       // go into the creation's file
    std::string dataCourseName;
};

}  // namespace app
