#include "app/ui/scene_build/scripts/ball.h"
#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts {

PartTable basicParts() {
    return {
        part<Rect>("rect", "Rect"),
        part<Ball>("ball", "Ball"),
    };
}

}  // namespace app::parts
