#pragma once

#include "lib/ui/component/base_button.h"
#include "lib/ui/handlers.h"

namespace lib {

// Press and release. The release counts when the finger is still on the target and no other button was released
// meanwhile. It holds its finger against everything else; see RuvoButton for cells that give a swipe to the strip or
// page beneath them.
class Button : public BaseButton {
public:
    using Handler = std::function<void(platform::TouchEvent&)>;
    struct Params {
        double overScale = 0.96;
        std::optional<Size> region;  // a hit box of this size instead of the target's own, on the same centre
        Filter filter;
        std::string actionInfo;
        Handler onPress, onRelease, ensure, onCancel;
    };
    Button(platform::DisplayObject* target, Params params);

    Handlers<platform::TouchEvent&> onPress;
    Handlers<platform::TouchEvent&> onRelease;
    Handlers<platform::TouchEvent&> onEnsure;  // let go outside, or after another button was released
    Handlers<platform::TouchEvent&> onCancel;
    Handlers<> onPressView, onReleaseView;  // the pressed look comes and goes, also while the finger is down

    bool touch(platform::TouchEvent& event);
    void enable() override;
    void disable() override;
    void cancel();  // as if the system had taken the touch away

private:
    static inline Held buttonsInUse;

    void finish(platform::TouchEvent& event);
    void onViewChange(bool isPressed) override { (isPressed ? onPressView : onReleaseView)(); }

    platform::TouchId heldTouch = platform::noTouch;
    bool isFocused = false;
};

}  // namespace lib
