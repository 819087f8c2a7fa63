#include "app/ui/scene_build/scripts/ball.h"
#include "app/ui/scene_build/scripts/boundary.h"
#include "app/ui/scene_build/scripts/marbles_generator.h"
#include "app/ui/scene_build/scripts/poly_skin.h"

namespace app::parts {

PartTable basicParts() {
    return {
        part<Ball>("ball", "Ball"),
        part<MarblesGenerator>("marbles_generator", "MarblesGenerator"),
        part<Boundary>("boundary", "Boundary"),
        part<PolySkin>("poly_skin", "PolySkin"),
    };
}

}  // namespace app::parts
