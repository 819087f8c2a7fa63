#include "app/ui/scene_build/records/editor_settings.h"

#include "lib/screen.h"
#include "lib/system/platform.h"

namespace app {

using platform::Point;

namespace config {

Point offsetRange() {
    if (lib::pf::isPhone()) return {200, 200};
    return lib::pf::isDesktop() ? Point{0, 0} : Point{128, 128};
}
Point worldCaptureRange() { return {1.5 * lib::screen::RW, 1.5 * lib::screen::RH}; }
Point worldPreviewRange() { return {3 * lib::screen::RW, 3 * lib::screen::RH}; }
Point worldRange() { return {50 * lib::screen::RW, 50 * lib::screen::RH}; }
double bottomWallOffset() { return 7.5 * lib::screen::RH; }
Point removeTranslation() { return {1000 * lib::screen::RW, 1000 * lib::screen::RH}; }

}  // namespace config

}  // namespace app
