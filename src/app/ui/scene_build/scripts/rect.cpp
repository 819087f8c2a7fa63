#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts::shapes {

using platform::Fixture;

namespace {

// Marbles touch the walls only. The box between them touches nothing, but connectors and rays find it.
BeamShape::Fixtures wallsOfPipe(const Fixture& material, const ShapeSize& size) {
    const double x = size.width / 2 - fixtureOffset, y = size.height / 2 - fixtureOffset;
    Fixture upper = material, lower = material, inside = material;
    upper.chain = {{-x, -y}, {x, -y}};
    lower.chain = {{-x, y}, {x, y}};
    inside.box = {0, 0, x, y};
    inside.filter.maskBits = 0;
    return {upper, lower, inside};
}

void onlyLonger(ResizeAxis& axis) {
    axis.y = false;
    axis.limitHeight = 68;
}

void notBelowPipe(ResizeAxis& axis) { axis.limitWidth = axis.limitHeight = 62; }

}  // namespace

const BeamShape rect{.effect = "rectangle", .isRect = true};

// Its ends are open: no margin there.
const BeamShape rectPipe{.effect = "rect_pipe",
                         .marginX = 0,
                         .mirrorsTexture = true,
                         .isRect = true,
                         .canBePinned = false,
                         .isStatic = true,
                         .limit = onlyLonger,
                         .fixtures = wallsOfPipe};

const BeamShape blockPipe{
    .effect = "tile_pipe",
    .marginX = 0,
    .marginY = 0,
    .mirrorsTexture = true,
    .isRect = true,
    .canBePinned = false,
    .isStatic = true,
    .limit = notBelowPipe,
    .setParameters = [](platform::Effect& effect, const ShapeSize&) { effect.set("tileInfo", {0, 0, 64, 64}); }};

}  // namespace app::parts::shapes
