#include "app/ui/scene_build/scripts/functional_collision.h"

#include "app/ui/scene_build/scripts/destination_set.h"
#include "app/ui/scene_build/scripts/reset_set.h"

namespace app::parts {

std::unique_ptr<FunctionalCollision> mixinFunctionalCollision(Base& part, IMachine& machine) {
    if (part.getMaterialName() == "reset2") return std::make_unique<Reset>(part, machine);
    if (part.getMaterialName() == "destination") return std::make_unique<Goal>(part, machine);
    return nullptr;
}

}  // namespace app::parts
