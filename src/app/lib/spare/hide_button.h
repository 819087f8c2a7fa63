#pragma once

#include "lib/ui/component.h"
#include "platform/program/timer.h"

namespace lib {
class TimerManager;
}

namespace app {

class ScreenHiddenDetect;

// Its target hides, and a touch of what is still to be seen of it brings it back. The next touch hides it again, or it
// does so by itself after a while.
class HideButton : public lib::Component {
public:
    struct Params {
        double time = 300;
        platform::Point appear, hide;  // where it stands
        std::function<void()> onAppear, onHide, onAppearComplete, onHideComplete;

        lib::TimerManager* timerMgr = nullptr;  // given: it hides by itself
        double hideTime = 4500;
        bool touchHide = false;  // and when something else is touched
    };
    HideButton(platform::DisplayObject* target, Params params);

    // For one that hides by itself:
    void appear();  // as if it had been touched
    void pauseHide();
    void resumeHide();
    void setTimeOutCount(double ms) { timeOutCount = ms; }  // how long nobody has wanted it

    bool touch(platform::TouchEvent& event);
    void enable() override;
    void disable() override;

protected:
    ~HideButton() override;

private:
    bool moveIn();
    bool moveOut(double time);
    void countDown();

    Params params;
    double timeOutCount = 0;
    platform::TimerRef timer;
    platform::Ref<ScreenHiddenDetect> tiedTouchAgent;
};

}  // namespace app
