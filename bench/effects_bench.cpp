#include "lib/graphics/shader.h"
#include "lib/graphics/trail_renderer.h"
#include "platform/drawing/renderer.h"
#include "platform/physics/physics.h"
#include "platform/program/loop.h"
#include "report.h"

using namespace platform;

namespace {

class Screen {
public:
    explicit Screen(int width = 1366, int height = 1024) {
        Settings settings;
        settings.windowWidth = width;
        settings.windowHeight = height;
        settings.isHeadless = true;
        loop().start(settings);
        lib::defineEffects();
    }
    ~Screen() { loop().end(); }
};

// What the start of the game pays for all effects, those of the break included, so that none is compiled while it runs.
void effectsAtStart() {
    Screen screen;
    auto all = effects().all();
    double x = 0;
    for (const EffectDefinition* effect : all) {
        auto shape = stage()->add<Rect>(x += 4, 100, 20, 20);
        shape->fill().setEffect(effect->name);
    }
    double start = processorMs();
    loop().draw();
    report("effects_compile_all", processorMs() - start, {}, "ms");
    report("effects_in_all", static_cast<double>(all.size()), {}, "effects");
}

// Marbles among 40 boards in a box that is turned over slowly, so that they keep rolling: the time of a frame without
// the ribbons that they leave, and with them.
std::pair<double, double> rollingMs(int screenWidth, int screenHeight) {
    Screen screen(screenWidth, screenHeight);
    auto world = stage()->add<Group>();
    world->setPosition(1024, 768);
    auto ribbons = world->add<Group>();
    std::vector<std::unique_ptr<lib::TrailRenderer>> trails;
    physics().start();
    auto box = world->add<Rect>(1, 1);
    std::vector<Fixture> walls(4);
    walls[0].box = {0, -700, 900, 50};
    walls[1].box = {0, 700, 900, 50};
    walls[2].box = {-900, 0, 50, 700};
    walls[3].box = {900, 0, 50, 700};
    physics().addBody(box, BodyType::fixed, walls);
    for (int i = 0; i < 40; ++i) {
        auto board = world->add<Rect>(i % 8 * 200 - 700, i / 8 * 240 - 480, 120, 16);
        board->setRotation(i % 2 ? 20 : -20);
        board->fill().setEffect("rectangle")->set("wh", {120, 16});
        physics().addBody(board, BodyType::fixed, {Fixture{}});
    }
    for (int i = 0; i < 64; ++i) {
        auto marble = world->add<Rect>(i % 8 * 200 - 700, i / 8 * 150 - 560, 48, 48);
        marble->fill().setEffect("sd_circle")->set("wh", {48, 48});
        Fixture round;
        round.radius = 24;
        physics().addBody(marble, BodyType::dynamic, {round})->setSleepingAllowed(false);
        trails.push_back(std::make_unique<lib::TrailRenderer>(marble, lib::TrailRenderer::Options{ribbons}));
    }
    int frame = 0;
    auto play = [&](int frames) {
        for (int end = frame + frames; frame < end; ++frame) {
            physics().setGravity(9.8 * std::sin(frame * 0.03), 9.8 * std::cos(frame * 0.03));
            loop().tick();
            loop().draw();
        }
    };
    std::vector<double> with, without;
    constexpr int turns = 11, frames = 100;
    for (int turn = 0; turn < turns * 2; ++turn) {
        bool hasTrails = turn % 2;
        for (auto& trail : trails) hasTrails ? trail->start() : trail->stop();
        play(40);  // until they are as long as they get
        double start = processorMs();
        play(frames);
        (hasTrails ? with : without).push_back((processorMs() - start) / frames);
    }
    // The middle one: a turn in which the machine was busy with something else does not count.
    for (auto* times : {&with, &without}) std::nth_element(times->begin(), times->begin() + turns / 2, times->end());
    physics().removeEverything();
    return {without[turns / 2], with[turns / 2]};
}

void trails() {
    report("frame_64_marbles_with_trails", rollingMs(1366, 1024).second, {}, "ms");
    // On a screen of few pixels: else a machine without a graphics card would mostly measure how it fills them.
    auto [without, with] = rollingMs(64, 48);
    report("trails_to_no_trails", with / without, 2, "times");
}

Benchmark effectsBenchmark("effects_at_start", effectsAtStart);
Benchmark trailsBenchmark("trails", trails);

}  // namespace
