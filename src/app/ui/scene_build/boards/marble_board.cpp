#include "app/ui/scene_build/boards/marble_board.h"

#include "app/ui/scene_build/boards/marble_flights.h"
#include "lib/screen.h"
#include "lib/system/platform.h"

namespace app {

using platform::Field;
using platform::Point;

namespace {
constexpr double moveTime = 300, large = 2;

bool isSmallWindow() {
    constexpr double leastHeight = 1000;  // in pixels, of the usual shape
    return lib::screen::H * lib::screen::getPixelsPerUnit() < leastHeight;
}
}  // namespace

MarbleBoard::MarbleBoard(MachineManager& mgr, platform::Group* parent)
    : size(lib::pf::isPhone() || isSmallWindow() ? large : 1),
      bigGroup(platform::make<platform::Group>()),
      flights(std::make_unique<MarbleFlights>(mgr)) {
    parent->insert(this);
    setScale(size, size);
}

MarbleBoard::~MarbleBoard() = default;

void MarbleBoard::setPlaces(Point shown, Point hidden) {
    initPos = shown;
    hidePos = hidden;
    setPosition(hidden);
}

void MarbleBoard::slideTo(Point place, std::function<void()> then) {
    transMgr.cancel(this);
    transMgr.add(this, {{Field::x, place.x}, {Field::y, place.y}}, {.time = moveTime, .onComplete = std::move(then)});
}

void MarbleBoard::show() {
    isShowed = true;
    slideTo(initPos);
}

void MarbleBoard::hide() {
    isShowed = false;
    slideTo(hidePos, [this] { clearSelf(); });
}

void MarbleBoard::clearSelf() {
    flights->clear();
    bigGroup->removeChildren();
    index = 0;
}

}  // namespace app
