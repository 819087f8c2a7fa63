#pragma once

#include "lib/ui/component/base_button.h"

namespace lib {

// Press and release for what lies on something that scrolls. In tap mode the press is given up when the finger has
// moved away from where it came down, and the page or strip beneath takes the finger over.
class RuvoButton : public BaseButton {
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

private:
    static inline Held buttonsInUse;

    void begin(platform::TouchEvent& event);
    void finish(platform::TouchEvent& event);
    bool isInside(const platform::TouchEvent& event) const;
    void letGo();
    void onConflict() override { letGo(); }

    const bool tap;
    const Handler onPress, onRelease, onEvent;
    platform::TouchId eid = platform::noTouch;  // the finger that this button follows
    platform::Point startPos;                   // tap mode: where on the target the finger came down
};

}  // namespace lib
