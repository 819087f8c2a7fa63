#include "app/ui/scene_build/bench_background.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/bench_theme.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"

namespace app {

using platform::Color;
namespace screen = lib::screen;

BenchBackground::BenchBackground() { base = add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH); }

void BenchBackground::show(const BenchTheme& theme) {
    if (theme.bkgKind == "color") base->fill().setColor(Color::fromHex(theme.bkg.get<std::string>()));
    if (theme.bkgKind == "file") lib::fillWithImagePaint(base, theme.bkg);
    if (theme.bkgKind == "texture") image::repeatFill(base, theme.bkg);
    if (theme.bkgKind == "dynamicTexture") image::repeatFill(base, theme.bkg.at("texture"));
}

}  // namespace app
