#include "lib/ui/component/control.h"

namespace lib {

using platform::DisplayObject;
using platform::TouchEvent;
using platform::TouchPhase;

Control::Control(DisplayObject* target, DisplayObject* region, Handler handler)
    : Component(target), region(region ? region : target) {
    onControl.add(std::move(handler));
}

void Control::enable() { listenToTouches(region.get(), this); }

void Control::disable() {
    if (DisplayObject* object = region.get()) object->unlisten<TouchEvent>(this);
    letGo();
    stopped();
}

void Control::letGo() {
    if (isFocused) platform::touches().setFocus(nullptr, id);
    isFocused = false;
}

void Control::cancel() {
    TouchEvent event;
    event.phase = TouchPhase::cancelled;
    event.id = id;
    event.time = prevTime;
    if (isFocused) touch(event);
}

double Control::timeStep(const TouchEvent& event) {
    double step = event.time - std::exchange(prevTime, event.time);
    return step > 0 ? step : 17;  // about a tick
}

bool Control::touch(TouchEvent& event) {
    if (!target()) return false;
    if (event.phase == TouchPhase::began) {
        letGo();  // the finger that came last counts
        id = event.id;
        isFocused = true;
        prevTime = event.time;
        platform::touches().setFocus(region.get(), id);
        began(event);
        return true;
    }
    if (!isFocused || event.id != id) return false;

    ControlEvent control{event};
    if (event.phase == TouchPhase::moved) {
        moved(control);
    } else {
        letGo();
        ended(control);
    }
    return true;
}

}  // namespace lib
