#include "app/lib/image.h"
#include "app/ui/scene_build/cutting/free_cut.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/image_maker.h"
#include "platform/drawing/renderer.h"
#include "platform/input/touch.h"
#include "platform/program/loop.h"
#include "report.h"
#include "support/folders.h"

using platform::Point;

namespace {

void move(platform::TouchPhase phase, Point at) {
    platform::TouchEvent event;
    event.phase = phase;
    event.id = 1;
    event.x = at.x;
    event.y = at.y;
    event.time = platform::now();
    platform::touches().dispatch(event);
}

// The dearest of 2000 ticks, in each of which the finger goes on. Of several turns the best counts: whatever else the
// machine does only adds to it.
double dearestTick(Point (*way)(int), int& pixels) {
    double best = 1e9;
    for (int turn = 0; turn < 3; ++turn) {
        lib::TransitionManager transitions;
        auto cut = platform::stage()->add<app::FreeCut>(
            transitions, app::materialList().front(), lib::screen::RW, lib::screen::RH,
            [](const lib::Poly&, const app::CutMaterial&) { return platform::Ref<platform::DisplayObject>(); });
        cut->setPosition(lib::screen::CX, lib::screen::CY);
        cut->start();
        move(platform::TouchPhase::began, way(0));
        double dearest = 0;
        for (int i = 1; i < 2000; ++i) {
            const double start = processorMs();
            move(platform::TouchPhase::moved, way(i));
            platform::loop().tick();
            dearest = std::max(dearest, processorMs() - start);
            if (i % 20 == 0) platform::loop().draw();
            pixels = platform::renderer().lastFrame().pixels;
        }
        move(platform::TouchPhase::ended, way(1999));
        cut->removeSelf();
        best = std::min(best, dearest);
    }
    return best;
}

// Inwards, 24 units from one turn to the next.
Point spiral(int i) {
    const double radius = std::sqrt(std::max(740.0 * 740 - 18.0 * i * 24 / M_PI, 0.0)), turn = radius * 2 * M_PI / 24;
    return {1024 + radius * std::cos(turn), 768 + radius * std::sin(turn)};
}

// To and fro over its own line, so that most of it is wiped again. Nothing of it becomes a piece.
Point scribble(int i) {
    return {1024 + 900 * std::sin(i * 0.1), 768 + 600 * std::sin(i * 0.013) + 20 * std::sin(i * 1.7)};
}

// From a closed line to a part of so many corners.
double partMs(int corners) {
    app::PartRecord record = app::materialList().front().row;
    record.script = "polygon";
    for (int i = 0; i < corners; ++i) {
        const double turn = 2 * M_PI * i / corners, radius = 250 + 150 * std::sin(i * 2.4);
        record.more["vertices"].push_back(radius * std::cos(turn));
        record.more["vertices"].push_back(radius * std::sin(turn));
    }
    double best = 1e9;
    for (int i = 0; i < 5; ++i) {
        const double start = processorMs();
        auto part = app::parts::createPart(record, {});
        best = std::min(best, processorMs() - start);
        part->removeSelf();
    }
    return best;
}

Benchmark cutting("cutting", [] {
    platform::Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = resourceFolder;
    if (!platform::loop().start(settings)) return;
    lib::screen::measure();
    lib::defineEffects();
    lib::imageMaker() = app::image::newImageRect;
    int pixels = 0;  // that a picture of the stroke draws anew, after 20 moves
    report("cut_scribble_2000_points_tick", dearestTick(scribble, pixels), 4, "ms");
    report("cut_stroke_2000_points_tick", dearestTick(spiral, pixels), 4, "ms");
    report("cut_stroke_drawn_anew", pixels, 400000, "pixels");
    report("cut_part_300_corners", partMs(300), 16, "ms");
    platform::loop().end();
});

}  // namespace
