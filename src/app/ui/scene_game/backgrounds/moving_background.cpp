#include "app/ui/scene_game/backgrounds/moving_background.h"

#include <array>

#include "app/lib/image.h"
#include "app/ui/scene_build/bench_theme.h"
#include "lib/graphics/skybox.h"
#include "platform/events.h"

namespace app {

using platform::Json;

namespace {
constexpr double thousandth = 0.001;
}

MovingBackground::MovingBackground() {
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { enterFrame(); });
}
MovingBackground::~MovingBackground() { platform::programEvents().unlistenAll(this); }

// ---- Drifting texture ----

DynamicTilingBg::DynamicTilingBg(platform::Rect* target, const Json& look) : target(target) {
    constexpr double radians = 3.14159265358979 / 180;
    image::repeatFillShape(target, "dynamic_tilling", look.at("texture"));
    const Json& transform = look.at("transform");
    stepX = transform.value("x", 0.0) * thousandth;
    stepY = transform.value("y", 0.0) * thousandth;
    stepAngle = transform.value("rotation", 0.0) / 60 * radians;
}

void DynamicTilingBg::enterFrame() {
    x += stepX;
    y += stepY;
    angle += stepAngle;
    if (platform::Effect* effect = target->fill().effect()) effect->set("transform", {x, y, angle});
}

// ---- Sky box ----

struct SkyboxBg::State {
    struct Turn {
        lib::Vec3 axis;
        double radians;
    };
    std::string dir;
    platform::Ref<lib::Skybox> box;
    std::vector<Turn> turns;
};

SkyboxBg::SkyboxBg(platform::Group* parent, const Json& look) : state(std::make_unique<State>()) {
    state->dir = look.at("dir");
    state->box = parent->add<lib::Skybox>(state->dir, look.at("ext"));
    const std::array<std::pair<const char*, lib::Vec3>, 4> axes{
        {{"w", {-1, 0, 0}}, {"a", {0, 1, 0}}, {"s", {1, 0, 0}}, {"d", {0, -1, 0}}}};
    for (const auto& [key, axis] : axes)
        if (double speed = look.at("transform").value(key, 0.0); speed != 0) state->turns.push_back({axis, speed * thousandth});
    enterFrame();
}

SkyboxBg::~SkyboxBg() { state->box->removeSelf(); }

bool SkyboxBg::isTheSameScene(const BenchTheme& theme) const {
    return theme.bkgKind == "skybox" && theme.bkg.at("dir") == state->dir;
}

void SkyboxBg::enterFrame() {
    for (const State::Turn& turn : state->turns) state->box->rotate(turn.axis, turn.radians);
    state->box->render();
}

}  // namespace app
