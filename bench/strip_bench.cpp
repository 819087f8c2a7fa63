#include "lib/ui/picker_view.h"
#include "platform/display/shapes.h"
#include "platform/drawing/renderer.h"
#include "platform/input/touch.h"
#include "platform/program/loop.h"
#include "report.h"

using namespace platform;

namespace {

// Cells of 200 units, seven in sight, each with a ground, a picture and a label as in the part picker.
class Strip : public lib::PickerView {
public:
    explicit Strip(int cells) : PickerView({.width = 1400, .draggable = true}) { build(cells); }

protected:
    Place onCellRender(int index) override {
        auto cell = make<Group>();
        cell->setX(200 * index);
        cell->add<Rect>(180, 180);
        cell->add<Rect>(120, 120)->setFillColor({0.2f, 0.6f, 1, 1});
        cell->add<Text>("7")->setY(70);
        return {cell};
    }
};

void move(TouchPhase phase, double x) {
    TouchEvent event;
    event.phase = phase;
    event.id = 1;
    event.x = x;
    event.y = 768;
    event.time = now();
    touches().dispatch(event);
}

// Processor time of one frame while a finger moves the strip back and forth.
double frameMs(int cells) {
    auto strip = stage()->add<Strip>(cells);
    strip->setPosition(1024, 768);
    constexpr int frames = 300;
    double start = 0;
    move(TouchPhase::began, 1500);
    for (int i = -60; i < frames; ++i) {
        if (i == 0) start = processorMs();
        move(TouchPhase::moved, 900 + 600 * std::cos(i * 0.02));
        loop().tick();
        loop().draw();
    }
    double spent = processorMs() - start;
    move(TouchPhase::ended, 900);
    strip->removeSelf();
    return spent / frames;
}

Benchmark strip("strip", [] {
    Settings settings;
    settings.isHeadless = true;
    settings.windowWidth = 256;
    settings.windowHeight = 192;
    if (!loop().start(settings)) return;
    // Both take turns, so that whatever else the machine does hits both alike, and the middle one of all turns counts.
    constexpr int turns = 15;
    std::vector<double> shares, times;
    for (int i = 0; i < turns; ++i) {
        double few = frameMs(10);
        times.push_back(frameMs(200));
        shares.push_back(times.back() / few);
    }
    loop().end();
    for (auto* each : {&shares, &times}) std::nth_element(each->begin(), each->begin() + turns / 2, each->end());
    report("strip_frame_200_cells", times[turns / 2], std::nullopt, "ms");
    report("strip_200_cells_to_10", shares[turns / 2], 1.5, "times");
});

}  // namespace
