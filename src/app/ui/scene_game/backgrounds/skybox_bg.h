#pragma once

#include <string>
#include <vector>

#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "lib/graphics/skybox.h"
#include "platform/files/json.h"

namespace app::backgrounds {

// The inside of a cube that turns slowly.
class SkyboxBg : public MovingBackground {
public:
    // {dir, ext, transform {w, a, s, d}}: thousandths of a radian a frame, about one axis each.
    SkyboxBg(platform::Group* parent, const platform::Json& look);
    ~SkyboxBg() override;
    bool isTheSameScene(const BenchTheme& theme) const override;

private:
    void enterFrame() override;

    struct Turn {
        lib::Vec3 axis;
        double radians;
    };
    std::string targetName;  // the folder of its faces
    platform::Ref<lib::Skybox> target;
    std::vector<Turn> turns;
};

}  // namespace app::backgrounds
