#pragma once

#include <optional>
#include <string>

#include "lib/ui/button/filter.h"
#include "lib/ui/component.h"

namespace lib {

// Press and release for what lies on something that scrolls. In tap mode the press is given up when the finger has
// moved away from where it came down, and the page or strip beneath takes the finger over.
class RuvoButton : public Component {
public:
    using Handler = std::function<void(platform::TouchEvent&)>;
    struct Params {
        double overScale = 0.96;
        std::optional<Size> region;  // hit box; in tap mode 200 by 200 around the finger unless given
        Filter filter;
        bool tap = false;
        std::string actionInfo;
        Handler onPress, onRelease, onEvent;
    };
    RuvoButton(platform::DisplayObject* target, Params params);

    bool touch(platform::TouchEvent& event);
    void enable() override;
    void disable() override;
    bool isPressed() const { return pressed; }

    std::string actionInfo;  // what a release adds to the action trail; "" = nothing

private:
    void begin(platform::TouchEvent& event);
    void finish(platform::TouchEvent& event);
    bool isInside(const platform::TouchEvent& event) const;
    void setPressed(bool value);
    void letGo();
    void cancelConflicting();

    Params params;
    platform::TouchId eid = platform::noTouch;  // the finger that this button follows
    platform::Point startPos;                // tap mode: where on the target the finger came down
    bool pressed = false;
};

}  // namespace lib
