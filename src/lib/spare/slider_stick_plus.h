#pragma once

#include <optional>

#include "lib/ui/component/control.h"

namespace lib {

// A lever with steps that swings on an arc. It can also be set by the program.
class SliderStickPlus : public Control {
public:
    struct Params {
        double lowAngle = 0, highAngle = 0;     // degrees from where the target stands now; needed
        int level = 1;                          // the number of steps
        std::optional<platform::Point> origin;  // the pivot, in the target's parent; default: 1300 units beneath it
        std::optional<double> initAngle;        // where the lever stands first
        Handler onControl;                      // another step: `level`, `levelRatio`, `rotation`, `deltaTime`
        Handler onUpdate;                       // every move; after setLevel only `rotation` is told
    };
    SliderStickPlus(platform::DisplayObject* target, Params params);

    Handlers<ControlEvent&> onUpdate;

    void setLevel(double level);
    void setLevelRatio(double ratio) { setLevel(ratio * maxLevel); }

private:
    void began(const platform::TouchEvent& event) override { last = {event.x, event.y}; }
    void moved(ControlEvent& event) override;
    void placeAt(double angle);

    double low, high;
    int maxLevel;
    double currentLevel = 0;
    platform::Point origin, current;  // the pivot, and the place of 0 degrees
    platform::Point last;
};

}  // namespace lib
