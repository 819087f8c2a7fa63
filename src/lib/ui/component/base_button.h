#pragma once

#include <map>
#include <optional>
#include <string>

#include "lib/ui/button/filter.h"
#include "lib/ui/component.h"

namespace lib {

// What Button and RuvoButton share: a target that shrinks under the finger, a box in which a release counts, and the
// rule for buttons held by several fingers. They differ in how they hold their finger.
class BaseButton : public Component {
public:
    double overScale;
    std::string actionInfo;  // what a release adds to the action trail; "" = nothing

    bool isPressed() const { return pressed; }

protected:
    // Which button each finger holds. Each kind keeps its own, so buttons of different kinds never cancel each other.
    using Held = std::map<platform::TouchId, platform::Weak<BaseButton>>;

    template <class Params>
    BaseButton(platform::DisplayObject* target, Held& held, const Params& params)
        : Component(target),
          overScale(params.overScale),
          actionInfo(params.actionInfo),
          held(held),
          region(params.region),
          filter(params.filter) {}

    void setPressed(bool value);
    // Within the target as it is while nobody presses it, or within a box of the region's size on the same centre. (Were
    // it the shrunken target, a tap on the very rim would press the button and never act.)
    bool isInHitBox(const platform::TouchEvent& event) const;

    // After a release that counted: no held button that conflicts with this one keeps its finger's release.
    void cancelConflicting();
    virtual void onConflict() {}
    virtual void onViewChange(bool isPressed) {}  // it has shrunk, or has its size again

    Held& held;
    std::optional<Size> region;

private:
    Filter filter;
    double appliedScale = 1;
    bool pressed = false;
};

}  // namespace lib
