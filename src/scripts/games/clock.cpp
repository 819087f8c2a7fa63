#include "scripts/games/clock.h"

#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/ui/image_maker.h"

namespace scripts {

using platform::FrameEvent;
using platform::Ref;

namespace {

Ref<platform::Rect> picture(const char* name) {
    return lib::imageMaker()(lib::image(std::string("/scene/common/") + name));
}

}  // namespace

Clock::Clock(platform::Group* parent, double seconds)
    : clock(parent->add<platform::Group>()),
      timeLimit(seconds),
      frame(picture("time_bar_frame.png")),
      bar(picture("time_bar.png")),
      icon(picture("clock.png")),
      container(platform::make<platform::Container>(frame->width(), frame->height())),
      speed(frame->width() / seconds) {
    clock->setPosition(lib::screen::CX, lib::screen::T + 100);
    clock->insert(frame);
    clock->insert(container);
    container->insert(bar);
    clock->insert(icon);
    icon->translate(-frame->width() / 2, -6);
}

void Clock::start() {
    firstTimeStep = true;
    platform::programEvents().listen<FrameEvent>(this, [this](FrameEvent& event) { run(event); });
}

void Clock::resume() {
    stopped = past >= timeLimit;
    firstTimeStep = true;
}

// The window over the bar slides away, the bar stays where it is.
void Clock::run(const FrameEvent& event) {
    if (stopped) return;
    const double elapsed = (event.time - std::exchange(lastTime, event.time)) / 1000;
    if (std::exchange(firstTimeStep, false)) return;
    past += elapsed;
    const double step = speed * elapsed;
    container->translate(step, 0);
    bar->translate(-step, 0);
    icon->translate(step, 0);
    if (past < timeLimit) return;
    stopped = true;
    Ref<Clock> kept(this);
    if (auto call = std::exchange(finished, nullptr)) call();
}

void Clock::removeSelf() { platform::programEvents().unlisten<FrameEvent>(this); }

}  // namespace scripts
