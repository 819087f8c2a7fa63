#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts {

PartTable basicParts() {
    return {
        part<Rect>("rect", "Rect"),
    };
}

}  // namespace app::parts
