#pragma once

#include <vector>

#include "platform/display/transition.h"

namespace lib {

// The transitions of one owner: paused, resumed and cancelled together. They end with the manager. A cancelled one
// never calls its onComplete. What is added while the manager is paused waits for resumeAll.
class TransitionManager {
public:
    TransitionManager() = default;
    TransitionManager(const TransitionManager&) = delete;
    TransitionManager& operator=(const TransitionManager&) = delete;
    ~TransitionManager() { cancelAll(); }

    platform::TransitionRef add(platform::DisplayObject* object, std::vector<platform::FieldTarget> targets,
                                platform::TransitionOptions options = {});
    // From the given values back to the present ones.
    platform::TransitionRef addFrom(platform::DisplayObject* object, std::vector<platform::FieldTarget> values,
                                    platform::TransitionOptions options = {});
    // Any numbers: effect parameters, fields of a class. The owner only serves cancel().
    platform::TransitionRef add(const void* owner, std::vector<platform::Track> tracks,
                                platform::TransitionOptions options = {});

    void cancel(const void* object);  // all of this object that the manager holds
    bool cancelAll();                 // false when there was nothing to do; ends the pause
    bool pauseAll();                  // false when it was paused already
    bool resumeAll();                 // false when it was not paused

    int goingOn() const;
    bool isPaused() const { return paused; }

private:
    struct Record {
        const void* object;
        platform::TransitionRef transition;
    };
    platform::TransitionRef keep(const void* object, platform::TransitionRef transition);

    std::vector<Record> records;
    bool paused = false;
};

}  // namespace lib
