#include "app/ui/scene_build/scripts/ball.h"
#include "app/ui/scene_build/scripts/boundary.h"
#include "app/ui/scene_build/scripts/marbles_generator.h"
#include "app/ui/scene_build/scripts/poly_skin.h"

namespace app::parts {

PartTable basicParts() {
    return {
        part<Ball>("ball", "Ball").with({.tool = ToolKind::pin, .isNeverJoined = true, .isBall = true}),
        part<MarblesGenerator>("marbles_generator", "MarblesGenerator").with({.tool = ToolKind::pin}),
        part<Boundary>("boundary", "Boundary").with({.isAtBottom = true, .holdsMarbles = true, .isBoundary = true}),
        part<PolySkin>("poly_skin", "PolySkin").with({.isSkin = true}),
    };
}

}  // namespace app::parts
