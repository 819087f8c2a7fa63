#include "app/ui/scene_build/boards/failboard.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/boards/marble_flights.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/assets.h"
#include "lib/screen.h"

namespace app {

using platform::Point;
using platform::Rect;
using platform::Ref;
namespace screen = lib::screen;

namespace {
constexpr int places = 4;
constexpr double placeSize = 56, shownTime = 3000;

// What flies there: a pale disc, since the marble itself is lost.
Ref<Rect> createFlyingBall(const parts::Base& marble) {
    double size = std::min(0.45 * std::abs(marble.getWH().x), 32.0);
    auto disc = platform::make<Rect>(size, size);
    if (platform::Effect* effect = disc->fill().setEffect("sd_circle")) {
        effect->set("wh", {size, size});
        effect->set("outlineColor", {1, 1, 1, 0});
    }
    disc->setAlpha(0.5);
    return disc;
}
}  // namespace

Failboard::Failboard(MachineManager& mgr, platform::Group* parent) : MarbleBoard(mgr, parent) {
    const std::string picture = lib::image("/scene/work_bench/fail.png");
    Point slot = image::getImageInfo(picture).value_or(Point{64, 64});
    base = add<Rect>(slot.x, slot.y * places);
    image::repeatFill(base, picture);
    insert(bigGroup);
    const double width = slot.x * size;
    setPlaces({screen::R - width / 2, screen::CY}, {screen::R + 0.6 * width, screen::CY});
}

void Failboard::update(parts::Base* marble, platform::DisplayObject* source) {
    double step = base->height() / places;
    auto slot = MarbleFlights::newSlot(bigGroup, *marble, placeSize);
    slot->setPosition(0, -base->height() / 2 + (index % places + 0.5) * step);
    ++index;
    platform::DisplayObject* start = source ? source : marble->getPhysicObject();
    flights->start(createFlyingBall(*marble), {"#ffffff", 0.2}, start->localToContent({}), slot, *marble);

    if (!isShowed) show();
    timerMgr.clearTimer(hideTimer);
    hideTimer = timerMgr.setTimeout(shownTime, [this] { hide(); });
}

void Failboard::hide() {
    timerMgr.clearTimer(hideTimer);
    MarbleBoard::hide();
}

}  // namespace app
