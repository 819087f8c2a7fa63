#include "app/ui/scene_build/bench_background.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/bench_theme.h"
#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"

namespace app {

using platform::Color;
namespace screen = lib::screen;

namespace {

// The picture covers the surface without being distorted.
void fillWithCover(platform::Rect& surface, const std::string& file) {
    lib::fillWithImagePaint(&surface, file);
    const platform::Texture* texture = surface.fill().texture();
    if (!texture) return;
    double wider = texture->width() / texture->height() / (surface.width() / surface.height());
    surface.fill().scaleX = std::max(wider, 1.0);
    surface.fill().scaleY = std::max(1 / wider, 1.0);
}

}  // namespace

BenchBackground::BenchBackground() { base = add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH); }
BenchBackground::~BenchBackground() = default;

void BenchBackground::show(const BenchTheme& theme) {
    const std::string& kind = theme.bkgKind;
    bool isBox = kind == "skybox" || kind == "scene";
    if (isBox && theme.bkg == shown) return;
    bgMgr.reset();
    shown = theme.bkg;
    base->setVisible(!isBox);
    base->fill().setColor({});
    if (kind == "color") base->fill().setColor(Color::fromHex(theme.bkg.get<std::string>()));
    if (kind == "file") fillWithCover(*base, theme.bkg);
    if (kind == "texture") image::repeatFill(base, theme.bkg);
    if (kind == "dynamicTexture") bgMgr = std::make_unique<DynamicTilingBg>(base, theme.bkg);
    if (kind == "skybox") bgMgr = std::make_unique<SkyboxBg>(this, theme.bkg);
    if (kind == "scene") bgMgr = std::make_unique<SceneBg>(this, theme.bkg);
}

}  // namespace app
