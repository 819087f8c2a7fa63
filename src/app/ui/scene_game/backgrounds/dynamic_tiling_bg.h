#pragma once

#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "platform/display/shapes.h"
#include "platform/files/json.h"

namespace app::backgrounds {

// A texture that drifts and turns. `target` is filled with it here.
class DynamicTilingBg : public MovingBackground {
public:
    // {texture, transform {x, y, rotation}}: thousandths of the texture and 60ths of a degree, a frame.
    DynamicTilingBg(platform::Rect* target, const platform::Json& look);

private:
    void enterFrame() override;

    struct Drift {
        double x = 0, y = 0, rotation = 0;  // of the texture's size, in radians
    };
    platform::Ref<platform::Rect> target;
    Drift transform;       // a frame
    Drift localTransform;  // since the beginning
};

}  // namespace app::backgrounds
