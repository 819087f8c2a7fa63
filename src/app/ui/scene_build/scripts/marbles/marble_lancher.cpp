#include "app/ui/scene_build/scripts/marbles/marble_lancher.h"

namespace app::parts {

void MarbleLancher::initialize(const PartRecord& info, const PartOptions& options) {
    ComponentFromLevel::initialize(info, options);
    this->options.noDetector = true;
}

}  // namespace app::parts
