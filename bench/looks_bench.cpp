#include "app/ui/scene_build/bench/bench_background.h"
#include "app/ui/scene_build/records/bench_theme.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"
#include "platform/program/loop.h"
#include "report.h"
#include "support/folders.h"

using platform::loop;

namespace {

// A theme is put on while the player looks, and drawn behind everything in every frame of a run.
Benchmark bench("looks", [] {
    platform::Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = resourceFolder;
    if (!loop().start(settings)) return;
    lib::screen::measure();
    lib::defineEffects();
    for (const std::string name : {"theme_01", "theme_03", "theme_10"}) {  // a landscape, a sky, a texture
        auto background = platform::stage()->add<app::BenchBackground>();
        double start = processorMs();
        background->show(*app::findBenchTheme(name));
        report(name + "_put_on", processorMs() - start, 200, "ms");
        constexpr int frames = 30;
        loop().draw();
        start = processorMs();
        for (int i = 0; i < frames; ++i) {
            loop().tick();
            loop().draw();
        }
        report(name + "_frame", (processorMs() - start) / frames, 3, "ms");
        background->removeSelf();
    }
    loop().end();
});

}  // namespace
