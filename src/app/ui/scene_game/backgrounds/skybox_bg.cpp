#include "app/ui/scene_game/backgrounds/skybox_bg.h"

#include <array>

#include "app/ui/scene_build/records/bench_theme.h"

namespace app::backgrounds {

SkyboxBg::SkyboxBg(platform::Group* parent, const platform::Json& look) : targetName(look.at("dir")) {
    constexpr double thousandth = 0.001;
    target = parent->add<lib::Skybox>(targetName, look.at("ext"));
    const std::array<std::pair<const char*, lib::Vec3>, 4> axes{
        {{"w", {-1, 0, 0}}, {"a", {0, 1, 0}}, {"s", {1, 0, 0}}, {"d", {0, -1, 0}}}};
    for (const auto& [key, axis] : axes)
        if (double speed = look.at("transform").value(key, 0.0); speed != 0)
            turns.push_back({axis, speed * thousandth});
    enterFrame();
}

SkyboxBg::~SkyboxBg() { target->removeSelf(); }

bool SkyboxBg::isTheSameScene(const BenchTheme& theme) const {
    return theme.bkgKind == "skybox" && theme.bkg.at("dir") == targetName;
}

void SkyboxBg::enterFrame() {
    for (const Turn& turn : turns) target->rotate(turn.axis, turn.radians);
    target->render();
}

}  // namespace app::backgrounds
