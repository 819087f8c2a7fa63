#pragma once

#include <functional>
#include <optional>

#include "lib/ui/component.h"

namespace lib {

// A row of images (the children of the target, a group) that passes by for ever: what leaves the screen on one side
// comes back on the other.
class EndlessMoving : public Component {
public:
    struct Params {
        double speed = 0;     // units a frame
        int direction = -1;   // -1 = to the left
        // How far neighbours lie over each other when one comes back. Default: the gap between the first two stays.
        std::optional<double> overlap;
        std::function<void(const platform::FrameEvent&)> onUpdate;
    };
    EndlessMoving(platform::DisplayObject* target, Params params);

    void enterFrame(const platform::FrameEvent& event);
    void enable() override;
    void disable() override;

private:
    void wrap(platform::Group* row) const;

    Params params;
    double gap = 0;
};

}  // namespace lib
