#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/ui/scene_build/bench/preview_work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"

namespace app {

class BenchPage;
class MyScene;
class PlayMode;

// In ms.
struct ReplayPace {
    double interval = 20;        // between two looks whether the last part has landed
    double addTime = 300;        // of a flight
    double moveWorldTime = 200;  // the view goes to where the next part belongs
};

// Shows how a creation is put together: its parts fly in one after the other. Then it counts down and runs the machine.
// Whatever is going on ends with the bench.
class PlayerWorkBench : public PreviewWorkBench {
public:
    // The creation is read, but nothing of it is built yet.
    PlayerWorkBench(MyScene& scene, BenchPage& page, const std::string& dataPath, platform::Folder folder);
    ~PlayerWorkBench() override;

    std::function<void()> onAssembled;  // all parts have flown in; the count comes next
    std::function<void()> onRunning;    // it is over

    void play(ReplayPace pace = {});
    // What has not landed yet is put where it belongs, and the count begins.
    void stopPlayingAndStartMachine();
    // The same, but then the whole machine is shown, and stands still.
    void stopPlayingAndStartMachineOnTestMode(std::function<void()> then);
    void translateWorld(const lib::Pose& view, double delay = 0, std::function<void()> then = {});
    lib::Pose viewOfRun() const;

    void start() override;
    void stop() override;
    void letTapsHideButtons();  // once there are some: an impatient tap during the count hides none
    void leave();  // the player goes: what still runs opens no popup any more
    void onSwitchThemeButtonTouch();
    bool captureRun(const std::string& file, platform::Folder folder);  // the machine as it runs, half as large

private:
    void read();  // the next step, unless a part is still on its way
    void bringIn(parts::Base* part);
    void flyIn(parts::Base* part);
    void land();
    void finishAssembly();
    void countDownAtLauncher(double delay);
    void countDownToRunning();
    void count(int number, const lib::Pose& view);
    void run();

    MyScene& ctx;
    platform::Ref<platform::Group> layer;
    std::unique_ptr<PlayMode> playMode;

    std::vector<PartRecord> recordData;  // the steps
    std::size_t id = 0;                  // of the next one
    MachineManager::SavedPlaces sortDict;
    platform::Ref<parts::Base> currentReadObject;  // on its way, or about to be
    platform::Point placeOfObject;                 // where it belongs
    ReplayPace pace;
    platform::Ref<platform::Rect> digit;
    lib::TimerManager timers;
    lib::TransitionManager transitions;
};

}  // namespace app
