#pragma once

#include <vector>

#include "platform/display/transition.h"

namespace platform {

// The loop's side of the transitions.
class TransitionList {
public:
    TransitionRef start(const void* owner, DisplayObject* object, std::vector<Track> tracks, TransitionOptions options,
                        bool isFrom);
    void run(double ms);  // moves everything on, once a tick
    void cancel(const void* owner);
    void clear() { std::vector<TransitionRef>().swap(transitions); }

private:
    void advance(Transition& transition, double ms);
    std::vector<TransitionRef> transitions;
};

TransitionList& transitionList();

}  // namespace platform
