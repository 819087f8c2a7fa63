#pragma once

#include "lib/skeleton/animation_state.h"

namespace lib::skeleton {

// Plays animations backwards, too, and puts some before what is queued. All throw when the skeleton has no such
// animation.
class AnimationStateExt : public AnimationState {
public:
    using AnimationState::AnimationState;

    TrackEntryRef setAnimationReverseByName(int track, const std::string& name, bool loop, TrackListener listener = {});
    TrackEntryRef addAnimationReverseByName(int track, const std::string& name, bool loop, double delay,
                                            TrackListener listener = {});
    TrackEntryRef insertAnimationByName(int track, const std::string& name, bool loop, double delay = 0);
    // What played before ends at once: it is neither interrupted nor mixed.
    TrackEntryRef setAnimationByName2(int track, const std::string& name, bool loop, TrackListener::Listener onStart);
};

// An animation made of single frames of others.
struct PickedFrame {
    double time = 0;          // in 30ths of a second
    std::string meta;         // "walk-3": the third frame of everything that "walk" moves; "walk": the first
    platform::Point translate;  // added to the place of the first bone
};
struct GenerateOptions {
    bool flipX = false, flipY = false;  // mirrors the places of the first bone
    // Another bone that is kept within a circle about -offset.
    int boneIdx = -1;
    platform::Point radius, offset;
};
// Adds it to the skeleton, in place of an earlier one of that name. Frames of unknown animations are passed over.
std::shared_ptr<const Animation> generateAnimation(SkeletonData& data, const std::string& name,
                                                   const std::vector<PickedFrame>& frames,
                                                   const GenerateOptions& options = {});

}  // namespace lib::skeleton
