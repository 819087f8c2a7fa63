#pragma once

#include <optional>
#include <string>

#include "lib/ui/button/filter.h"
#include "lib/ui/component.h"
#include "lib/ui/handlers.h"

namespace lib {

// Press and release. The target shrinks while the finger is on it; the release counts when the finger is still on it
// and no other button was released meanwhile. It holds its finger against everything else; see RuvoButton for cells
// that give a swipe to the strip or page beneath them.
class Button : public Component {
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

    double overScale;
    std::string actionInfo;  // what a release adds to the action trail; "" = nothing

    bool touch(platform::TouchEvent& event);
    void enable() override;
    void disable() override;
    void cancel();  // as if the system had taken the touch away
    bool isPressed() const { return pressed; }

private:
    void finish(platform::TouchEvent& event);
    bool isInside(const platform::TouchEvent& event) const;
    void setPressed(bool value);
    void cancelConflicting();

    std::optional<Size> region;
    Filter filter;
    platform::TouchId heldTouch = platform::noTouch;
    double appliedScale = 1;
    bool isFocused = false;
    bool pressed = false;
};

// Where a release counts, on the screen: the target as it is while nobody presses it, or a box of the region's size on
// the same centre. (Were it the shrunken target, a tap on the very rim would press the button and never act.)
platform::Bounds hitBox(const platform::DisplayObject* target, const std::optional<Size>& region, double pressedScale);
platform::Bounds boxAround(platform::Point centre, Size size);

}  // namespace lib
