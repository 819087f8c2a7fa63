#include "app/ui/scene_build/scripts/accelerate_pipe.h"
#include "app/ui/scene_build/scripts/ball.h"
#include "app/ui/scene_build/scripts/block_pipe.h"
#include "app/ui/scene_build/scripts/boundary.h"
#include "app/ui/scene_build/scripts/marbles_generator.h"

namespace app::parts {

PartTable basicParts() {
    return {
        part<Rect>("rect", "Rect"),
        part<Rect>("rect_pipe", "RectPipe", std::cref(shapes::rectPipe)),
        part<BlockPipe>("block_pipe", "BlockPipe"),
        part<AcceleratePipe>("accelerate_pipe", "AcceleratePipe"),
        part<Ball>("ball", "Ball"),
        part<MarblesGenerator>("marbles_generator", "MarblesGenerator"),
        part<Boundary>("boundary", "Boundary"),
    };
}

}  // namespace app::parts
