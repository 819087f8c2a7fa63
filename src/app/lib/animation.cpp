#include "app/lib/animation.h"

#include "lib/system/transition_manager.h"

namespace app {

using platform::Field;

namespace {

struct Pulse {
    platform::Weak<platform::DisplayObject> object;
    lib::TransitionManager* manager;
    double time, xScale, yScale;
};

void pulseTo(const Pulse& pulse, double delta) {
    platform::DisplayObject* object = pulse.object.get();
    if (!object || object->isRemoved()) return;
    std::vector<platform::FieldTarget> targets{{Field::xScale, pulse.xScale + delta},
                                               {Field::yScale, pulse.yScale + delta}};
    platform::TransitionOptions options{
        .time = pulse.time, .easing = platform::ease::inOutSine, .onComplete = [=] { pulseTo(pulse, -delta); }};
    if (pulse.manager) pulse.manager->add(object, targets, options);
    else platform::transitionTo(object, targets, options);
}

}  // namespace

void breath(platform::DisplayObject* object, double time, double delta, lib::TransitionManager* manager) {
    pulseTo({object, manager, time, object->xScale(), object->yScale()}, delta);
}

}  // namespace app
