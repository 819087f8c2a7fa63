#include "app/ui/scene_build/scripts/i_work_bench.h"

#include "lib/screen.h"

namespace app {

platform::Bounds IWorkBench::getBounds() const { return lib::screen::SCREEN_BOUNDS; }
platform::Bounds IWorkBench::getWorkRangeBounds() const { return workGroup()->contentBounds(); }

}  // namespace app
