#pragma once

#include <functional>
#include <memory>
#include <string>

#include "lib/spare/step_control.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "platform/display/display.h"

namespace lib {
class ScreenCover;
}
namespace lib::ui {
class ImageButton;
}

namespace app {

class LeftTopHiddenTrigger;
class MyScene;
class ScreenHiddenDetect;

// Leads through a page on which something is drawn first and then attached: buttons to go on, to go back a step, to
// finish, and, behind an arrow, to leave.
class StepController : public platform::Group {
public:
    enum Step { DRAW = 1, ATTACH = 2 };
    // What the page does. Each may be missing.
    struct Page {
        std::function<void()> prepareToDraw;
        std::function<void(std::function<void()> onReady)> prepareToAttach;  // it may be finished once that is called
        std::function<void()> onFinish, onHomeBack;
    };
    StepController(MyScene& scene, Page page);

    void next();
    void setCurrentStep(int step, bool isShown = true);  // else the buttons stay until the next step is shown
    int getCurrentStep() const { return control.getStep(); }
    bool isTargetStep(Step wanted) const { return step == wanted; }  // the one that is shown
    bool checkStatus(const std::string& status) const { return control.getStatus() == status; }

    void setCanGoToNextStep(bool value);
    bool checkNextStep() const;  // whether the way on is open
    lib::ui::ImageButton* getBackstepButton() const { return backstep.get(); }

    void stopTouch(bool value);  // nothing on the screen takes any
    void hide();                 // all buttons slide out
    void show(double delay = 0);
    void swapShow(std::function<void()> then);  // out, and in again

protected:
    ~StepController() override;
    void onRemove() override;

private:
    using Button = platform::Ref<lib::ui::ImageButton>;
    Button addButton(platform::Group* parent, const char* name, const char* picture, std::function<void()> onRelease);
    void createBackTrigger(platform::Point size);
    void change(void (lib::StepControl::*move)());
    void onStep();
    void slide(bool isIn, double delay);

    MyScene& scene;
    const Page page;
    int step = DRAW;
    lib::StepControl control{ATTACH};
    Button go, backstep, nextstep, back;
    platform::Ref<platform::Group> triggerParent;
    std::unique_ptr<LeftTopHiddenTrigger> backTrigger;
    platform::Ref<ScreenHiddenDetect> leftTopDetector;
    std::unique_ptr<lib::ScreenCover> blocker;
    lib::TimerManager timerMgr;
    lib::TransitionManager transMgr;
};

}  // namespace app
