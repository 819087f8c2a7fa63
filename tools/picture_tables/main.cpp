// Tables that the game works out from its own pictures: the colours of marbles' trails, and the outlines that can't be
// taken from a picture's pixels.
//
//   picture_tables RESOURCES    writes them there

#include <cstdio>

#include "app/devscenes/sprite_shader.h"
#include "app/devscenes/test_gen_outline.h"
#include "app/lib/image.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"
#include "lib/system/logger.h"
#include "lib/ui/image_maker.h"
#include "platform/program/loop.h"

namespace {

int writeTables() {
    bool isDone = false, isWritten = false;
    auto marbles = app::TestBase::open<app::TestSpriteShader>();
    marbles->genTailColors([&](bool result) {
        isDone = true;
        isWritten = result;
    });
    for (int tick = 0; !isDone && tick < 600; ++tick) platform::loop().tick();
    marbles->clearSelf();
    if (!isWritten) return std::fputs("picture_tables: no colours of trails\n", stderr), 1;

    auto outlines = app::TestBase::open<app::TestGenOutline>();
    outlines->clearSelf();
    if (!outlines->isWritten) return std::fputs("picture_tables: an outline could not be written\n", stderr), 1;
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) return std::fputs("picture_tables RESOURCES\n", stderr), 2;
    platform::Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = settings.documentsFolder = arguments[1];
    if (!platform::loop().start(settings)) return 1;
    lib::screen::measure();
    lib::defineEffects();
    lib::imageMaker() = app::image::newImageRect;
    lib::Log().setDebugMode(false);
    const int result = writeTables();
    platform::loop().end();
    return result;
}
