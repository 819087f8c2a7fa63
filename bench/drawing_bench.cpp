/*
 * Measures drawing with up to 1000 textured parts: the calls and the time for a moving picture,
 * the price of a zoom step, and what a still screen costs. Each benchmark builds a PartsOnBench,
 * which starts the headless loop, fills it, and takes the least time of several runs. The bench
 * ends the shared loop when it goes, so two of them must not overlap.
 */
#include <algorithm>
#include <functional>
#include <vector>

#include "platform/display/shapes.h"
#include "platform/drawing/renderer.h"
#include "platform/program/loop.h"
#include "report.h"

using namespace platform;

namespace {

// The least that one run took: what other programs take away comes on top.
double leastMs(int runs, const std::function<void()>& work) {
    double least = 1e9;
    for (int i = 0; i < runs; ++i) {
        double start = processorMs();
        work();
        least = std::min(least, processorMs() - start);
    }
    return least;
}

// A bench with parts as the game has them, side by side: a shape filled by an effect from a material, and a dot on it.
class PartsOnBench {
public:
    PartsOnBench() {
        Settings settings;
        settings.isHeadless = true;
        loop().start(settings);
        // In the shader -max(q.x, q.y) is the distance to the nearest edge. At the centre of a
        // shape of 44 by 14 it is 7, so the material shows; below the outline width of 3 the
        // outline colour is taken.
        effects().define({"filter",
                          "benchShape",
                          {{"wh_tiling", 0, 0, 4, {1, 1, 1, 1}}, {"outlineColor", 1, 0, 4, {0.2, 0.2, 0.2, 1}},
                           {"outlineWidth", 3, 0, 1, {3}, 0}},
                          R"(
vec4 benchShape(EffectInput e) {
    vec2 q = abs(e.uv - 0.5) * e.p0.xy - e.p0.xy * 0.5;
    return -max(q.x, q.y) < e.p3.x ? e.p1 * e.color.a : paint(e, e.uv * e.p0.zw) * e.color;
})"});
        view = stage()->add<Group>();
        view->setPosition(1024, 768);
        view->setViewZoom(1);
    }
    ~PartsOnBench() {
        // Let go by hand, because members outlive the destructor's body and the group would
        // otherwise still be held when the loop ends.
        view = nullptr;
        loop().end();
    }

    // Replaces all parts by new ones, 40 to a row and 50 units apart. Part i takes texture i %
    // materials, so materials must be at least 1. Of 1000 parts the last is in column 39 and row
    // 24, at (950, 600).
    void fill(int parts, int materials) {
        std::vector<Ref<Texture>> textures;
        std::vector<std::uint8_t> pixels(64 * 64 * 4, 200);
        for (int i = 0; i < materials; ++i)
            textures.push_back(Texture::fromPixels(64, 64, pixels.data(), Wrap::repeat));
        view->removeChildren();
        for (int i = 0; i < parts; ++i) {
            auto part = view->add<Group>();
            part->setPosition((i % 40 - 20) * 50, (i / 40 - 12) * 50);
            part->setRotation(i * 7);
            auto shape = part->add<Rect>(44, 14);
            shape->fill().setTexture(textures[i % materials]);
            shape->fill().setEffect("benchShape")->set("wh_tiling", {44, 14, 1, 0.3});
            auto dot = part->add<Circle>(4);
            dot->setFillColor({1, 0, 0, 1});
            dot->setKeepsScreenSize(true);
        }
        // Drawn here, outside the timed work, so that what only the first frames of new parts need
        // does not count.
        for (int i = 0; i < 3; ++i) loop().draw();
    }

    // What this program itself does for a frame, up to its last call to the graphics side. Everything has moved.
    double submitMs() {
        return leastMs(30, [this] {
            view->setX(view->x() > 1024 ? 1024 : 1026);
            loop().draw();
        });
    }

    // Gives the time of 1000 steps, not of one, which is enough for a ratio. The zoom grows by 1%
    // a step, passes 2 after 70 steps and then starts again at 1. Nothing is drawn in between.
    double zoomStepMs() {
        double zoom = 1;
        return leastMs(20, [&] {
            for (int i = 0; i < 1000; ++i) {
                zoom = zoom > 2 ? 1 : zoom * 1.01;
                view->setScale(zoom, zoom);
                view->setViewZoom(zoom);
            }
        });
    }

    Ref<Group> view;
};

void drawing() {
    PartsOnBench bench;
    bench.fill(1000, 1);
    double one = bench.submitMs();
    // Read before the next fill, whose own draws would replace the last frame.
    report("draw_calls_1000_parts", renderer().lastFrame().drawCalls, 5, "calls");
    report("submit_1000_parts", one, {}, "ms");
    bench.fill(1000, 8);
    report("submit_8_materials_to_1", bench.submitMs() / one, 3, "times");
}

void zoomStep() {
    PartsOnBench bench;
    bench.fill(10, 1);
    double few = bench.zoomStepMs();
    bench.fill(1000, 1);
    // With a hundred times the parts, a limit of 1.5 holds only if a step hardly depends on their
    // number.
    report("zoom_step_1000_parts_to_10", bench.zoomStepMs() / few, 1.5, "times");
}

// A screen on which nothing happens.
void stillScreen() {
    PartsOnBench bench;
    bench.fill(1000, 1);
    double tick = leastMs(50, [] {
        for (int i = 0; i < 10; ++i) loop().tick();
    }) / 10;
    report("still_tick_2000_objects", tick / tickMs * 100, {}, "% frame");
    report("still_draw_2000_objects", leastMs(50, [] { loop().draw(); }) / tickMs * 100, {}, "% frame");
    report("still_pixels_drawn", renderer().lastFrame().pixels, 0, "pixels");
}

Benchmark drawingBenchmark("drawing", drawing);
Benchmark zoomBenchmark("zoom", zoomStep);
Benchmark stillBenchmark("still_screen", stillScreen);

}  // namespace
