#include "app/ui/scene_build/scoreboard.h"

#include <cstdio>

#include "app/lib/image.h"
#include "app/ui/scene_build/marble_flights.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/assets.h"
#include "lib/screen.h"

namespace app {

using platform::Group;
using platform::Rect;
namespace screen = lib::screen;

namespace {
constexpr double boardHeight = 64, cell = 32;
constexpr int numSlots = 64;
const platform::Color ink{0.145f, 0.192f, 0.373f, 1};

double boardWidth() { return screen::RW + 4; }
}  // namespace

Scoreboard::Scoreboard(MachineManager& mgr, Group* parent) : MarbleBoard(mgr, parent) {
    auto container = add<platform::Container>(boardWidth(), boardHeight);
    container->add<Rect>(boardWidth(), boardHeight)->setFillColor(ink);

    double length = std::max(numSlots * cell, std::floor(screen::RW / boardHeight) * boardHeight);
    auto strip = container->add<Rect>(length, cell);
    strip->setPosition(-boardWidth() / 2 + cell / 2 + length / 2, -cell / 2);
    image::repeatFill(strip, lib::image("/scene/work_bench/scoreboard/ball_slot.png"));
    strip->setAlpha(0.8);
    container->insert(bigGroup);

    platform::Point place{screen::L + boardWidth() / 2, screen::B - boardHeight / 2 + 8};
    setPlaces(place, {place.x, place.y + 1.25 * boardHeight});
}

void Scoreboard::update(parts::Base* marble, platform::DisplayObject* source) {
    ++index;
    platform::Point at{-boardWidth() / 2 + cell + sumX, -cell / 2 + sumY};
    char number[16];
    std::snprintf(number, sizeof number, "%02d", index);
    auto label = bigGroup->add<platform::Text>(number, platform::TextOptions{.font = "sans", .size = 16});
    label->setPosition(at.x, at.y + cell);
    label->setAlpha(0.7);

    auto slot = MarbleFlights::newSlot(bigGroup, *marble, cell);
    slot->setPosition(at);
    platform::DisplayObject* start = source ? source : marble->getPhysicObject();
    if (platform::Ref<parts::Base> flying = marble->clone())
        flights->start(flying, {"#ffffff", 0.25}, start->localToContent({}), slot, *marble);

    sumX += cell;
    if (sumX >= boardWidth()) {
        sumX = 0;
        sumY += cell;
    }
    if (!isShowed) show();
}

void Scoreboard::clearSelf() {
    MarbleBoard::clearSelf();
    sumX = sumY = 0;
}

}  // namespace app
