#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/model/scene_info.h"
#include "app/ui/scene_build/bench/bench_page.h"

namespace lib {
class ScreenCover;
}

namespace app {

class BackButton;
class BuildScene;
class MarbleSelectPage;
class RunControls;
class WorkBench;
namespace parts {
class Base;
}

// The page on which a free creation is built: a bench, the controls of its run, and the way back.
//
// initialize() builds it; the pages of courses replace the steps that it calls.
class CustomPage : public BenchPage {
public:
    CustomPage(BuildScene& scene, SceneData sceneData);
    virtual void initialize();
    virtual void clearSelf();  // the screen goes, or another page comes

    BuildScene& scene;
    SceneData sceneData;
    std::unique_ptr<WorkBench> worktable;

    // Saves the creation, then runs it, whether or not the save worked. Meanwhile the page takes no touches.
    virtual void start(std::function<void()> onStarted = {});
    virtual void stop();
    virtual void onAfterStopPlayButtonPressed() {}
    virtual bool isFreelyBuilt() const { return true; }  // else there is no undo, and no night
    void showOrHidePlayModeButtons(bool show) override;
    void setStartButtonVisible(bool value) override;
    bool isCovered() const override;

    // The page is left: saves what was edited since the last save. After a failure the player is told, and then it goes
    // on, unless there is a way to `stay`: that is taken the first time, so that the player can try again.
    virtual void saveEdits(std::function<void()> then, std::function<void()> stay = {});
    virtual void quickSave(std::function<void()> onSuccess, std::function<void()> onFailure);

    void onMarbleLauncherSelect(parts::Base* editedLauncher = nullptr) override;

protected:
    ~CustomPage() override;
    virtual std::unique_ptr<WorkBench> onCreateWorkBench();
    virtual std::unique_ptr<RunControls> onCreateRunControls();
    void adjustBackButton();  // on phones: makes room for the score board at the left edge

    std::unique_ptr<RunControls> controls;

private:
    friend class RunControls;
    MakersItem* makersItem();  // that takes the saves; nullptr = the player's own creations do
    void saveElsewhere();
    void addShapesSwitch();
    void letGoOfAll();
    void stopTouch(bool value);  // nothing on the screen takes any
    bool hasStayed = false;      // since the last save that worked
    std::string folder;  // "data/NAME", of the creation
    std::unique_ptr<BackButton> backButton;
    std::unique_ptr<lib::ScreenCover> cover;
    platform::Ref<MarbleSelectPage> wizard;  // while a launcher is filled
};

}  // namespace app
