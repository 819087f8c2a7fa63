#include "lib/ui/picker_view.h"
#include "platform/loop.h"
#include "platform/renderer.h"
#include "platform/shapes.h"
#include "platform/touch.h"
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
    double few = frameMs(10), many = frameMs(200);
    for (int i = 0; i < 4; ++i) {  // taking turns, and the best of each: other work on the machine only adds
        few = std::min(few, frameMs(10));
        many = std::min(many, frameMs(200));
    }
    loop().end();
    report("strip_frame_200_cells", many, std::nullopt, "ms");
    report("strip_200_cells_to_10", many / few, 1.5, "times");
});

}  // namespace
