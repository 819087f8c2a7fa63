#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts::shapes {

const BeamShape rect{.effect = "rectangle", .isRect = true};

}  // namespace app::parts::shapes
