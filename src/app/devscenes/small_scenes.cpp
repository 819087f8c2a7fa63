/*
 * Fills three small test screens: a slab that falls and logs its collisions, a preview page that
 * is started and stopped, and a square that marks itself when touched. They share only their base,
 * whose layer holds what they show. Steps that have to wait, the fall and the clearing after a
 * stop, go through timerMgr.
 */
#include "app/devscenes/small_scenes.h"

#include "lib/assets.h"
#include "lib/graphics/debug_display.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"
#include "platform/physics/physics.h"

namespace app {

namespace screen = lib::screen;
using platform::Rect;

void TestTestCollision::init() {
    constexpr double waits = 1000;
    platform::Physics& world = platform::physics();
    world.start();
    world.drawShapes(true);
    auto ground = layer->add<Rect>(screen::CX, screen::B - lib::ppi(20), 3 * screen::RW, lib::ppi(40));
    world.addBody(ground, platform::BodyType::fixed, {{.density = 1, .bounce = 0.1}});

    auto slab = layer->add<Rect>(screen::CX, screen::CY, 800, 100);
    slab->name = "slab";
    slab->setFillColor({1, 0, 0, 1});
    world.addBody(slab, platform::BodyType::fixed, {{.density = 100, .friction = 0.5}});
    slab->listen<platform::CollisionEvent>(
        this, [this](platform::CollisionEvent& event) { log(event.hasBegun ? "began" : "ended"); });
    // The slab hangs fixed for a second and then falls. Its body is fetched anew when the timer
    // fires, as it may have none by then.
    timerMgr.setTimeout(waits, [slab] {
        if (platform::Body* body = slab->body()) body->setType(platform::BodyType::dynamic);
    });
}

void TestPreview::init() {
    if (auto picture = lib::addFullScreenBackground(layer, lib::image("/scene/select/bg.jpg")))
        lib::addTouchBlocker(picture);
    page = layer->add<PreviewPage>(PreviewPage::Entry{.dataPath = "assets/course/m6/data.json"});
    page->start();
    // The page is stopped first, and the clearing waits for a timer, so that the button is not
    // removed from within its own callback.
    addCornerButton("back", false, [this] {
        page->stop();
        timerMgr.setTimeout(1, [this] { clearSelf(); });
    });
}

void TestPreview::clearSelf() {
    page = nullptr;  // it goes with the layer
    TestBase::clearSelf();
}

void TestTouchTap::init() {
    auto square = layer->add<Rect>(screen::CX, screen::CY, 128, 128);
    square->name = "square";
    square->setFillColor({0, 1, 0, 1});
    // The square's own listeners capture it as a plain pointer, so they hold no reference to the
    // object that carries them.
    square->listen<platform::TouchEvent>(this, [square = square.get()](platform::TouchEvent& event) {
        if (event.phase == platform::TouchPhase::ended) lib::rangeDisplay(square->contentBounds());
        return true;
    });
    square->listen<platform::TapEvent>(this, [square = square.get()](platform::TapEvent&) {
        lib::pointDisplay(square->localToContent({}));
        return true;
    });
}

}  // namespace app
