#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "lib/ui/widget.h"
#include "platform/display/shapes.h"

namespace lib {
class TimerManager;
class TransitionManager;
}

namespace app {

// The chosen thing pops up and settles, then onDone runs. Meanwhile the screen takes no touch.
void releaseAnimate(lib::TransitionManager& transMgr, platform::DisplayObject* object,
                    std::function<void()> onDone = {}, double upScale = 1.2, double endScale = 1);

// A panel at the top left that hides above the screen, and the arrow that brings it back. It lives as long as the
// arrow, which stands in the parent.
class LeftTopHiddenTrigger {
public:
    struct Options {
        platform::Group* parent = nullptr;  // of the arrow
        platform::Group* panel = nullptr;
        platform::Point shown, hidden;      // where the panel stands
        std::function<void()> tapSound;
    };
    LeftTopHiddenTrigger(lib::TransitionManager& transMgr, Options options);

    void hide();  // slides up, then the arrow comes; does nothing when the panel is hidden
    void hideNow();
    platform::DisplayObject* trigger() const;

private:
    struct State;
    std::shared_ptr<State> state;
};
std::unique_ptr<LeftTopHiddenTrigger> addLeftTopHiddenTrigger(lib::TransitionManager& transMgr,
                                                              LeftTopHiddenTrigger::Options options);

// Sees every touch on the screen and takes none: tells when one begins outside all of the objects.
class ScreenHiddenDetect : public platform::Rect {
public:
    ScreenHiddenDetect(const std::vector<platform::DisplayObject*>& objects, std::function<void()> onOutside,
                       std::function<void()> onEnded = {});

    bool handTouch = false;  // a finger is down
    void endTouch();         // as if it had been lifted

private:
    void begin(platform::Point at);

    std::vector<platform::Weak<platform::DisplayObject>> objects;
    std::function<void()> onOutside, onEnded;
};
// Made and put above all screens, but below what covers them (sign, curtain). Whoever asked for it removes it.
platform::Ref<ScreenHiddenDetect> addScreenHiddenDetect(const std::vector<platform::DisplayObject*>& objects,
                                                        std::function<void()> onOutside,
                                                        std::function<void()> onEnded = {});

// Easy buttons on top of their parent. The second image, the first one unless another is named, stays hidden.
using ButtonRef = platform::Ref<lib::ui::ImageButton>;
ButtonRef newNormalButton(platform::Group* parent, const std::string& defaultImage, const std::string& overImage,
                          lib::widget::Handler onPress, lib::widget::Handler onRelease);
// "folder/play.png" has "folder/play_hover.png" as its second image.
ButtonRef newHoverButton(platform::Group* parent, const std::string& image, lib::widget::Handler onPress,
                         lib::widget::Handler onRelease);
// All of these pulse in step.
ButtonRef newBreathableButton(lib::TimerManager& timerMgr, platform::Group* parent, const std::string& defaultImage,
                              const std::string& overImage, lib::widget::Handler onPress,
                              lib::widget::Handler onRelease);

}  // namespace app
