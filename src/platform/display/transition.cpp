#include "platform/display/transition.h"

#include "platform/display/shapes.h"
#include "platform/display/transition_list.h"
#include "platform/program/errors.h"

namespace platform {

TransitionList& transitionList() {
    static TransitionList list;
    return list;
}

TransitionRef TransitionList::start(const void* owner, DisplayObject* object, std::vector<Track> tracks,
                                    TransitionOptions options, bool isFrom) {
    auto transition = std::make_shared<Transition>();
    transition->owner = owner;
    transition->object = object;
    transition->hasObject = object != nullptr;
    transition->tracks = std::move(tracks);
    transition->options = std::move(options);
    if (isFrom) {  // the targets are where it starts
        for (Track& track : transition->tracks) {
            double present = track.get();
            track.set(track.target);
            track.target = present;
        }
        transition->options.isDelta = false;
    }
    transitions.push_back(transition);
    return transition;
}

void TransitionList::run(double ms) {
    std::size_t count = transitions.size();  // those started meanwhile begin with the next tick
    for (std::size_t i = 0; i < count; ++i) {
        TransitionRef transition = transitions[i];
        if (!transition->ended && !transition->paused) advance(*transition, ms);
    }
    // What a track holds may end with it, and start or cancel others meanwhile: it goes when the list is whole again.
    const std::vector<TransitionRef> kept = transitions;
    std::erase_if(transitions, [](const TransitionRef& each) { return each->ended; });
}

void TransitionList::advance(Transition& transition, double ms) {
    if (transition.hasObject && (!transition.object || transition.object->isRemoved())) {
        transition.cancel();
        return;
    }
    transition.elapsed += ms;
    double elapsed = transition.elapsed - transition.options.delay;
    if (elapsed < 0) return;
    if (!transition.started) {
        transition.started = true;
        for (Track& track : transition.tracks) {
            transition.starts.push_back(track.get());
            if (transition.options.isDelta) track.target += transition.starts.back();
        }
    }
    bool isOver = elapsed >= transition.options.time;
    double way = isOver ? 1 : transition.options.easing(elapsed / transition.options.time);
    for (std::size_t i = 0; i < transition.tracks.size() && !transition.ended; ++i) {
        const Track& track = transition.tracks[i];
        double value = isOver ? track.target : transition.starts[i] + (track.target - transition.starts[i]) * way;
        guarded([&] { track.set(value); });
    }
    if (!isOver || transition.ended) return;
    std::function<void()> onComplete = std::move(transition.options.onComplete);
    transition.cancel();
    if (onComplete) guarded(onComplete);
}

void TransitionList::cancel(const void* owner) {
    for (const TransitionRef& each : std::vector<TransitionRef>(transitions))
        if (each->owner == owner) each->cancel();
}

void Transition::cancel() {
    ended = true;
    options.onComplete = nullptr;
}

void Transition::pause() { paused = true; }
void Transition::resume() { paused = false; }

namespace {

std::vector<Track> fieldTracks(DisplayObject* object, const std::vector<FieldTarget>& targets) {
    std::vector<Track> tracks;
    for (const FieldTarget& each : targets) {
        Field field = each.field;
        tracks.push_back({[object, field] { return object->field(field); },
                          [object, field](double value) { object->setField(field, value); }, each.target});
    }
    return tracks;
}

}  // namespace

TransitionRef transitionTo(DisplayObject* object, std::vector<FieldTarget> targets, TransitionOptions options) {
    return transitionList().start(object, object, fieldTracks(object, targets), std::move(options), false);
}

TransitionRef transitionFrom(DisplayObject* object, std::vector<FieldTarget> values, TransitionOptions options) {
    return transitionList().start(object, object, fieldTracks(object, values), std::move(options), true);
}

TransitionRef transitionTracks(const void* owner, std::vector<Track> tracks, TransitionOptions options) {
    return transitionList().start(owner, nullptr, std::move(tracks), std::move(options), false);
}

Track effectTrack(Shape* shape, const std::string& parameter, double target, int component) {
    std::shared_ptr<Effect> effect = shape->fill().sharedEffect();
    return {[effect, parameter, component] { return effect ? effect->get(parameter, component) : 0; },
            [effect, parameter, component](double value) {
                if (effect) effect->setComponent(parameter, component, value);
            },
            target};
}

void cancelTransitions(const void* owner) { transitionList().cancel(owner); }

}  // namespace platform
