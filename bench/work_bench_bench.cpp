#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/pages/custom_page.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scenes.h"
#include "lib/collections/data_manager.h"
#include "lib/graphics/shader.h"
#include "lib/io/file_util.h"
#include "lib/screen.h"
#include "lib/ui/image_maker.h"
#include "platform/program/loop.h"
#include "report.h"
#include "support/bare_bench.h"
#include "support/test_folders.h"

using platform::loop;

namespace {

void openBench(int parts) {
    app::Creation creation;
    for (int i = 0; i < parts; ++i) creation.parts.push_back(beam(i % 20 * 150, i / 20 * 150, 160, 48));
    creation.view = {200, 200, 0, 0.5, 0.5};
    lib::file_util::makeDirP("data/large");
    lib::Data::save("data/large/data.json", creation.toJson());
    app::gotoScene(app::scene_info::build(app::SavedCreation{"data/large/data.json"}));
    for (int i = 0; i < 120; ++i) loop().tick();
}

// The mean of a tick in which the wheel is turned, and of drawing what it shows.
void zoomMs(int parts, double& tick, double& draw) {
    constexpr int times = 200;
    openBench(parts);
    tick = draw = 0;
    for (int i = 0; i < times; ++i) {
        platform::MouseEvent event;
        event.x = lib::screen::CX;
        event.y = lib::screen::CY;
        event.scrollY = i / 10 % 2 ? 1 : -1;
        double start = processorMs();
        platform::programEvents().dispatch(event);
        loop().tick();
        double ticked = processorMs();
        loop().draw();
        tick += (ticked - start) / times;
        draw += (processorMs() - ticked) / times;
    }
}

// What the play button costs before the run begins. The first save also works out the key, once for all.
double saveMs() {
    auto& page = *dynamic_cast<app::BuildScene&>(*app::currentScene()).customPage;
    page.quickSave([] {}, [] {});
    double start = processorMs();
    page.quickSave([] {}, [] {});
    return processorMs() - start;
}

Benchmark bench("work_bench", [] {
    TestFolders folders;
    platform::Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = resourceFolder;
    settings.documentsFolder = (folders.root / "documents").string();
    if (!loop().start(settings)) return;
    lib::screen::measure();
    lib::defineEffects();
    lib::imageMaker() = app::image::newImageRect;
    app::defineScenes();
    double fewTick, fewDraw, tick, draw;
    zoomMs(30, fewTick, fewDraw);
    zoomMs(300, tick, draw);
    report("bench_300_parts_memory", memoryInUse(), std::nullopt, "MiB");
    report("zoom_300_parts_tick", tick, 2, "ms");
    report("save_300_parts", saveMs(), 100, "ms");
    report("zoom_300_parts_draw", draw, std::nullopt, "ms");
    report("zoom_300_parts_tick_to_30", tick / fewTick, 3, "times");
    loop().end();
});

}  // namespace
