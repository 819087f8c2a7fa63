#include "app/ui/scene_build/boards/scoreboard.h"

#include <cmath>
#include <cstdio>

#include "app/lib/image.h"
#include "app/ui/scene_build/boards/marble_flights.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/assets.h"
#include "lib/screen.h"

namespace app {

using lib::Axis;
using platform::Group;
using platform::Point;
using platform::Rect;
namespace screen = lib::screen;

namespace {

constexpr double thickness = 64, cell = 32, half = cell / 2, numberSize = 22;
constexpr double numSlots = 64, stripLength = numSlots * cell;
constexpr double away = 1.25;  // of its thickness, while nothing is shown
const platform::Color boardInk{0.145f, 0.192f, 0.373f, 1};

bool isUpright(Axis axis) { return axis == Axis::vertical; }
double firstSlot(Axis axis) { return isUpright(axis) ? half : cell; }  // its middle, from the beginning of the bar
// The slots lie on the side of the machine, the numbers on that of the screen's edge.
double slotSide(Axis axis) { return isUpright(axis) ? half : -half; }

}  // namespace

Point Scoreboard::at(double along, double across) const {
    return isUpright(axis) ? Point{across, along} : Point{along, across};
}

Scoreboard::Scoreboard(MachineManager& mgr, Group* parent, Axis axis)
    : MarbleBoard(mgr, parent),
      axis(axis),
      length((isUpright(axis) ? screen::RH : screen::RW) / size + 4),
      rowLength(isUpright(axis) ? stripLength : std::max(length, stripLength)) {
    const double strip =
        isUpright(axis) ? stripLength : std::max(stripLength, std::floor(screen::RW / thickness) * thickness);
    const Point bar = at(length, thickness);
    auto container = add<platform::Container>(bar.x, bar.y);
    container->add<Rect>(bar.x, bar.y)->setFillColor(boardInk);

    dragGroup = container->add<Group>();
    auto addStrip = [&](double across, double size) {
        const Point middle = at((strip - length) / 2 + firstSlot(axis) - half, across), box = at(strip, size);
        return dragGroup->add<Rect>(middle.x, middle.y, box.x, box.y);
    };
    auto touchArea = addStrip(0, thickness);
    touchArea->setVisible(false);
    touchArea->setHitTestable(true);
    auto slots = addStrip(slotSide(axis), cell);
    image::repeatFill(slots, lib::image("/scene/work_bench/scoreboard/ball_slot.png"));
    slots->setAlpha(0.8);
    dragGroup->insert(bigGroup);
    auto padding = std::make_shared<lib::Padding>(isUpright(axis) ? lib::Padding{} : lib::Padding{0, cell});
    const Point hidden = at(std::max(strip - length, 0.0), 0);
    lib::Component::add<lib::Scrollable>(dragGroup,
                                         {.mode = axis, .padding = padding, .initW = hidden.x, .initH = hidden.y});

    const double halfLength = length * size / 2, width = thickness * size;
    const Point shown = isUpright(axis) ? Point{screen::L + width / 2, screen::T + halfLength}
                                        : Point{screen::L + halfLength, screen::B - width / 2};
    setPlaces(shown, shown - at(0, std::copysign(away * width, slotSide(axis))));
}

void Scoreboard::update(parts::Base* marble, platform::DisplayObject* source) {
    ++index;
    const double along = firstSlot(axis) - length / 2 + sumAlong;
    char number[16];
    std::snprintf(number, sizeof number, "%02d", index);
    auto label = bigGroup->add<platform::Text>(number, platform::TextOptions{.font = "sans", .size = numberSize});
    label->setPosition(at(along, sumAcross - slotSide(axis)));
    label->setAlpha(0.9);

    auto slot = MarbleFlights::newSlot(bigGroup, *marble, cell);
    slot->setPosition(at(along, sumAcross + slotSide(axis)));
    platform::DisplayObject* start = source ? source : marble->getPhysicObject();
    if (platform::Ref<parts::Base> flying = marble->clone())
        flights->start(flying, {"#666666"}, start->localToContent({}), slot, *marble);

    const double scrolled = isUpright(axis) ? dragGroup->y() : dragGroup->x();
    if (rowLength > length && along + scrolled > length / 2 - cell)
        lib::Component::get<lib::Scrollable>(dragGroup)->turn(cell);  // into view
    sumAlong += cell;
    if (sumAlong >= rowLength) {
        sumAlong = 0;
        sumAcross += cell;
    }
    if (!isShowed) show();
}

void Scoreboard::clearSelf() {
    MarbleBoard::clearSelf();
    dragGroup->setPosition(0, 0);
    sumAlong = sumAcross = 0;
}

}  // namespace app
