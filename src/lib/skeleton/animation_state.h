#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "lib/skeleton/mix_data.h"
#include "lib/skeleton/track_entry.h"

namespace lib::skeleton {

class Skeleton;

// Plays animations on numbered tracks. Tracks are applied from the lowest to the highest: where two key the same
// property, the higher one wins. An entry that replaces another one fades it out over the mix time of the two.
// An entry that has reached its end stays on its track and holds its last frame.
class AnimationState {
public:
    explicit AnimationState(std::shared_ptr<const MixData> mixData) : mixData(std::move(mixData)) {}
    virtual ~AnimationState() = default;

    double timeScale = 1;
    TrackListener listener;  // of all tracks, called after the entry's own

    void update(double seconds);
    void apply(Skeleton& skeleton);

    // Throw when the skeleton has no such animation; nothing has changed then.
    TrackEntryRef setAnimation(int track, const std::string& name, bool loop, TrackListener listener = {});
    // Delay in seconds from the start of the entry before; 0 = at its end (of its loop), less the mix time.
    TrackEntryRef addAnimation(int track, const std::string& name, bool loop, double delay,
                               TrackListener listener = {});
    // The same for an animation that is none of the skeleton's own. It must not be empty.
    using AnimationRef = std::shared_ptr<const Animation>;
    TrackEntryRef setAnimation(int track, AnimationRef animation, bool loop, TrackListener listener = {});
    TrackEntryRef addAnimation(int track, AnimationRef animation, bool loop, double delay, TrackListener listener = {});
    // Plays at once, or after the delay, and then leaves the track to what was queued there.
    TrackEntryRef insertAnimation(int track, AnimationRef animation, bool loop, double delay = 0);
    // Fades out what plays on the track, which is free afterwards.
    void setEmptyAnimation(int track, double mixDuration);
    void setEmptyAnimations(double mixDuration);
    // Ends everything on the track at once. The skeleton keeps its pose.
    void clearTrack(int track);
    void clearTracks();

    TrackEntryRef getCurrent(int track) const;
    const std::map<int, TrackEntryRef>& getTracks() const { return tracks; }

    // Goes on from another time of the animation. Only what lies after that time fires events again.
    void jump(TrackEntry& entry, double animationTime);

protected:
    AnimationRef find(const std::string& name) const;  // throws when there is none

private:
    enum class Happening { start, interrupt, end, dispose, complete, event };
    struct Notice {
        Happening happening;
        TrackEntryRef entry;
        const Event* event = nullptr;
    };

    TrackEntryRef makeEntry(int track, AnimationRef animation, bool loop, TrackListener listener) const;
    void setCurrent(int track, TrackEntryRef entry);
    void freeTrack(TrackEntryRef current);
    void advance(const TrackEntryRef& current, double seconds);
    void end(TrackEntryRef entry);  // with all it was mixing from
    void disposeQueued(TrackEntry& entry);
    void collectChain(const TrackEntryRef& current);
    void planBlends();
    void applyTrack(Skeleton& skeleton, const TrackEntryRef& current);
    void applyEntry(Skeleton& skeleton, const TrackEntryRef& entry, std::size_t replacedBy);
    void noticeProgress(const TrackEntryRef& entry, double time);
    void notice(Happening happening, const TrackEntryRef& entry, const Event* event = nullptr);
    void tell(const Notice& notice);
    void drain();

    const std::shared_ptr<const MixData> mixData;
    std::map<int, TrackEntryRef> tracks;
    std::deque<Notice> notices;
    bool isDraining = false;
    bool arePlansValid = false;
    std::vector<TrackEntryRef> chain;  // scratch: the current entry, what it replaces, and so on
    std::vector<const Event*> fired;   // scratch
};

}  // namespace lib::skeleton
