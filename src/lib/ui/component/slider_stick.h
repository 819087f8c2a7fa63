#pragma once

#include "lib/system/transition_manager.h"
#include "lib/ui/component/slider.h"

namespace lib {

// A lever with steps: a slider that tells only when it comes to another step (`level`), and glides to the nearest one
// when it is let go.
class SliderStick : public Slider {
public:
    struct Params {
        int level = 1;  // the number of steps
        std::optional<platform::Bounds> region;  // as for a slider
        Handler onControl;
    };
    SliderStick(platform::DisplayObject* target, Params params);

private:
    void began(const platform::TouchEvent& event) override;
    void moved(ControlEvent& event) override;
    void ended(ControlEvent& event) override;
    void stopped() override { transMgr.cancelAll(); }

    int maxLevel;
    int currentLevel = 0, prevLevel = 0;  // where it stands, and what it told last
    TransitionManager transMgr;
};

}  // namespace lib
