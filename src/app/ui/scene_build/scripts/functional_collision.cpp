#include "app/ui/scene_build/scripts/functional_collision.h"

namespace app::parts {

std::unique_ptr<FunctionalCollision> mixinFunctionalCollision(Base&, platform::DisplayObject*) { return nullptr; }

}  // namespace app::parts
