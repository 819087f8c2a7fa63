#include "app/ui/scene_build/scoreboard.h"

#include <cstdio>

#include "app/lib/image.h"
#include "app/ui/scene_build/marble_flights.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/assets.h"
#include "lib/screen.h"

namespace app {

using platform::Field;
using platform::Group;
using platform::Rect;
namespace screen = lib::screen;

namespace {
constexpr double boardHeight = 64, cell = 32, slideTime = 300;
constexpr int numSlots = 64;
const platform::Color ink{0.145f, 0.192f, 0.373f, 1};

double boardWidth() { return screen::RW + 4; }
}  // namespace

Scoreboard::Scoreboard(MachineManager& mgr, Group* parent) : flights(std::make_unique<MarbleFlights>(mgr)) {
    parent->insert(this);
    container = add<platform::Container>(boardWidth(), boardHeight);
    container->add<Rect>(boardWidth(), boardHeight)->setFillColor(ink);

    double length = std::max(numSlots * cell, std::floor(screen::RW / boardHeight) * boardHeight);
    auto strip = container->add<Rect>(length, cell);
    strip->setPosition(-boardWidth() / 2 + cell / 2 + length / 2, -cell / 2);
    image::repeatFill(strip, lib::image("/scene/work_bench/scoreboard/ball_slot.png"));
    strip->setAlpha(0.8);
    bigGroup = container->add<Group>();

    initPos = {screen::L + boardWidth() / 2, screen::B - boardHeight / 2 + 8};
    hidePos = {initPos.x, initPos.y + 1.25 * boardHeight};
    setPosition(hidePos);
}

Scoreboard::~Scoreboard() = default;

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

void Scoreboard::show() {
    isShowed = true;
    transMgr.cancel(this);
    transMgr.add(this, {{Field::y, initPos.y}}, {.time = slideTime});
}

void Scoreboard::hide() {
    isShowed = false;
    transMgr.cancel(this);
    transMgr.add(this, {{Field::y, hidePos.y}}, {.time = slideTime, .onComplete = [this] { clearSelf(); }});
}

void Scoreboard::clearSelf() {
    flights->clear();
    bigGroup->removeChildren();
    sumX = sumY = 0;
    index = 0;
}

}  // namespace app
