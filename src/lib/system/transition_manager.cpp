#include "lib/system/transition_manager.h"

#include <algorithm>

namespace lib {
using platform::TransitionOptions;
using platform::TransitionRef;

TransitionRef TransitionManager::keep(const void* object, TransitionRef transition) {
    std::erase_if(records, [](const Record& each) { return each.transition->hasEnded(); });
    records.push_back({object, transition});
    if (paused) transition->pause();
    return transition;
}

TransitionRef TransitionManager::add(platform::DisplayObject* object, std::vector<platform::FieldTarget> targets,
                                     TransitionOptions options) {
    return keep(object, platform::transitionTo(object, std::move(targets), std::move(options)));
}

TransitionRef TransitionManager::addFrom(platform::DisplayObject* object, std::vector<platform::FieldTarget> values,
                                         TransitionOptions options) {
    return keep(object, platform::transitionFrom(object, std::move(values), std::move(options)));
}

TransitionRef TransitionManager::add(const void* owner, std::vector<platform::Track> tracks,
                                     TransitionOptions options) {
    return keep(owner, platform::transitionTracks(owner, std::move(tracks), std::move(options)));
}

void TransitionManager::cancel(const void* object) {
    std::erase_if(records, [object](const Record& each) {
        if (each.object != object) return false;
        each.transition->cancel();
        return true;
    });
}

bool TransitionManager::cancelAll() {
    bool hadSome = goingOn() > 0;
    paused = false;
    for (const Record& each : std::exchange(records, {})) each.transition->cancel();
    return hadSome;
}

bool TransitionManager::pauseAll() {
    if (paused) return false;
    paused = true;
    for (const Record& each : records) each.transition->pause();
    return true;
}

bool TransitionManager::resumeAll() {
    if (!paused) return false;
    paused = false;
    for (const Record& each : records) each.transition->resume();
    return true;
}

int TransitionManager::goingOn() const {
    return static_cast<int>(std::count_if(records.begin(), records.end(),
                                          [](const Record& each) { return !each.transition->hasEnded(); }));
}

}  // namespace lib
