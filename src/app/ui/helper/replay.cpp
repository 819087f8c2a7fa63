#include "app/ui/helper/replay.h"

namespace app {

OpenReplay& openReplay() {
    static OpenReplay open;
    return open;
}

}  // namespace app
