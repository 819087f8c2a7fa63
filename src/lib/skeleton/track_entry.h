#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <vector>

#include "lib/skeleton/animation.h"

namespace lib::skeleton {

class TrackEntry;

// Who wants to know what becomes of an entry. The calls come after the pose is done, one by one, so they may play,
// clear and remove whatever they like.
struct TrackListener {
    using Listener = std::function<void(TrackEntry& entry)>;
    Listener onStart;      // it is now the track's current entry
    Listener onInterrupt;  // another entry took its place; it may still be mixing out
    Listener onEnd;        // it is not played any more
    Listener onDispose;    // nothing will be heard of it again
    Listener onComplete;   // a loop is over, or the end is reached
    std::function<void(TrackEntry& entry, const Event& event)> onEvent;
};

// One playing, or queued, of an animation on a track. Times in seconds.
class TrackEntry : public TrackListener {
public:
    int trackIndex = 0;
    std::shared_ptr<const Animation> animation;
    bool loop = false;
    double delay = 0;  // queued: when to start, in the track time of the entry before; else: what is left to wait
    double trackTime = 0;
    double trackEnd = std::numeric_limits<double>::infinity();  // the track becomes free when it is reached
    double timeScale = 1;
    double alpha = 1;  // how much of the pose below gives way

    double mixTime = 0;  // since it began to replace mixingFrom
    double mixDuration = 0;
    std::shared_ptr<TrackEntry> mixingFrom;
    std::shared_ptr<TrackEntry> next;

    // An entry on its way out still fires events, keeps its attachments and its draw order while the next one's share
    // is below these.
    double eventThreshold = 0;
    double attachmentThreshold = 0;
    double drawOrderThreshold = 0;

    bool isEmptyAnimation() const { return isEmpty; }
    // Where the animation stands at its track time.
    double animationTime() const;
    // The share of this entry in the mix with mixingFrom.
    double mix() const { return mixingFrom && mixTime < mixDuration ? mixTime / mixDuration : 1; }

private:
    friend class AnimationState;

    bool wasApplied() const { return appliedTrackTime >= 0; }

    struct Blend {
        bool isFromSetup = true;    // nothing below keys the property
        std::uint32_t fadedBy = 0;  // which of the entries that replace this one don't key it: bit 0 = the current one
        double turn = std::numeric_limits<double>::quiet_NaN();  // see TimelineStep
    };
    std::vector<Blend> blends;  // by timeline
    double appliedTrackTime = -1;
    double appliedAnimationTime = -1;
    bool isEmpty = false;
};
using TrackEntryRef = std::shared_ptr<TrackEntry>;

}  // namespace lib::skeleton
