#include "app/ui/status/loading.h"

#include "app/lib/image.h"
#include "lib/assets.h"
#include "lib/graphics/mod_color.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"
#include "platform/display/transition.h"
#include "platform/input/touch.h"
#include "platform/program/timer.h"

namespace app::loading {
namespace {

constexpr double fadeDelay = 100;
constexpr double fadeTime = 300;

platform::Ref<platform::Group> instance;

}  // namespace

platform::Group* start(double delay, std::function<void()> callback, platform::Ref<platform::Group> view) {
    namespace screen = lib::screen;
    if (instance) return instance;
    platform::touches().letGoOfAll();  // what lies beneath must open nothing on the next screen
    instance = platform::stage()->add<platform::Group>();
    instance->name = "curtain";
    instance->setPosition(screen::CX, screen::CY);
    instance->add<platform::Rect>(screen::widestSide(), screen::widestSide())->setFillColor(lib::HC("#35aeff"));
    if (view) instance->insert(view);
    else instance->insert(image::newImageRect(lib::image("/scene/loading/loading.png")));
    lib::addTouchBlocker(instance);
    // Not one of the screen's timers: these end when it hides.
    if (callback) platform::startTimer(delay, std::move(callback));
    return instance;
}

void destroy(std::function<void()> callback) {
    if (!instance) {
        if (callback) callback();
        return;
    }
    platform::Ref<platform::Group> curtain = std::exchange(instance, nullptr);
    auto remove = [curtain, callback = std::move(callback)] {
        curtain->removeSelf();
        if (callback) callback();
    };
    platform::transitionTo(curtain, {{platform::Field::alpha, 0}},
                           {.time = fadeTime, .delay = fadeDelay, .onComplete = std::move(remove)});
}

bool isUp() { return instance; }

}  // namespace app::loading
