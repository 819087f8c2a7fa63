#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/ui/scene_build/bench/bench_page.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/popup_controller.h"
#include "platform/files/folder.h"

namespace lib::ui {
class ImageButton;
}

namespace app {

class MyScene;
class PlayModeButtons;
class PlayerWorkBench;

// A replay over the screen that opened it: a saved machine builds itself, and runs. Everything that belongs to it ends
// when it is removed.
class OperationPreview : public BenchPage {
public:
    OperationPreview(MyScene& scene, std::string dataPath, platform::Folder folder);

    // Sent when the close button is let go, before the popup fades.
    struct Closed {};

    void popup(std::function<void()> callback = {}, double time = 250, platform::Easing easing = platform::ease::linear);
    void moveIn(lib::PopupOpening opening = {}) { controller->moveIn(std::move(opening)); }
    void play();
    void onClose(std::function<void()> then);

    void showOrHidePlayModeButtons(bool show) override;
    bool isCovered() const override;

    PlayerWorkBench& worktable() const { return *bench; }

protected:
    ~OperationPreview() override;
    void onRemove() override;

private:
    void createButtons();
    void skip();
    void close();
    void showRunButtons();
    void waitForTap();     // in test mode the machine runs when it is asked to
    void captureThumb();   // and its picture can be taken

    MyScene& scene;
    const std::string documentName;
    std::unique_ptr<PlayerWorkBench> bench;
    platform::Ref<PlayModeButtons> playModeButtonsGroup;
    platform::Ref<lib::ui::ImageButton> startBttn;
    lib::TransitionManager transMgr;
    std::unique_ptr<lib::PopupController> controller;
    bool isClosed = false;
};

// Opens one, and lets it play.
platform::Ref<OperationPreview> openReplay(MyScene& scene, const std::string& dataPath, platform::Folder folder);

}  // namespace app
