/*
 * Keeps one current entry for a track, with the entries it replaces hung behind it by mixingFrom
 * and those to come by next. update() moves the times and swaps in queued entries, then apply()
 * poses the skeleton from the oldest entry of a chain to the newest. Entries change by what
 * apply() last showed, so the two are called in turn. What happens on the way waits in notices
 * until drain() tells it, when tracks and chains are settled.
 */
#include "lib/skeleton/animation_state.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "lib/skeleton/skeleton_error.h"
#include "lib/skeleton/slot_timelines.h"
#include "platform/program/errors.h"

namespace lib::skeleton {

namespace {

// setCurrent() cuts longer chains, which also keeps chain indices within the 32 bits that
// applyEntry() reads from fadedBy.
constexpr std::size_t longestChain = 16;  // of entries that fade out one behind the other

// These can't be shown in part, so applyEntry() decides about them by a threshold and not by a
// faded alpha.
bool isKeptWhole(TimelineType type) { return type == TimelineType::attachment || type == TimelineType::drawOrder; }

// Two deforms of one slot are two things when they belong to different attachments.
std::pair<int, const void*> propertyOf(const Timeline& timeline) {
    const void* part = timeline.type == TimelineType::deform
                           ? static_cast<const DeformTimeline&>(timeline).attachment
                           : nullptr;
    return {timeline.getPropertyId(), part};
}

}  // namespace

// ---- What plays ----

AnimationState::AnimationRef AnimationState::find(const std::string& name) const {
    AnimationRef animation = mixData->skeletonData->findAnimation(name);
    if (!animation) throw SkeletonError("Animation not found: " + name);
    return animation;
}

TrackEntryRef AnimationState::makeEntry(int track, AnimationRef animation, bool loop, TrackListener listener) const {
    if (track < 0) throw SkeletonError("Invalid track: " + std::to_string(track));
    if (!animation) throw SkeletonError("animation cannot be null.");
    auto entry = std::make_shared<TrackEntry>();
    static_cast<TrackListener&>(*entry) = std::move(listener);
    entry->trackIndex = track;
    entry->animation = std::move(animation);
    entry->loop = loop;
    return entry;
}

TrackEntryRef AnimationState::setAnimation(int track, const std::string& name, bool loop, TrackListener listener) {
    return setAnimation(track, find(name), loop, std::move(listener));
}

TrackEntryRef AnimationState::setAnimation(int track, AnimationRef animation, bool loop, TrackListener listener) {
    TrackEntryRef entry = makeEntry(track, std::move(animation), loop, std::move(listener));
    TrackEntryRef current = getCurrent(track);
    if (current) {
        disposeQueued(*current);
        entry->mixDuration = mixData->getMix(current->animation->name, entry->animation->name);
    }
    setCurrent(track, entry);
    drain();
    return entry;
}

TrackEntryRef AnimationState::addAnimation(int track, const std::string& name, bool loop, double delay,
                                           TrackListener listener) {
    return addAnimation(track, find(name), loop, delay, std::move(listener));
}

TrackEntryRef AnimationState::addAnimation(int track, AnimationRef animation, bool loop, double delay,
                                           TrackListener listener) {
    TrackEntryRef entry = makeEntry(track, std::move(animation), loop, std::move(listener));
    entry->delay = std::max(0.0, delay);
    TrackEntryRef last = getCurrent(track);
    if (!last) {
        setCurrent(track, entry);
        drain();
        return entry;
    }
    while (last->next) last = last->next;
    entry->mixDuration = mixData->getMix(last->animation->name, entry->animation->name);
    if (delay <= 0) {
        double duration = last->animation->duration;
        double end = last->isEmpty ? last->mixDuration : std::max(duration, last->trackTime);
        // The delay counts in track time of the entry before. A looping one with duration 2 at
        // track time 5 ends its round at 2 * (1 + 2) = 6, so a delay of 0 and a mix of 0.2 give
        // 5.8.
        if (last->loop && duration > 0) end = duration * (1 + std::floor(last->trackTime / duration));
        entry->delay = std::max(0.0, end + delay - entry->mixDuration);
    }
    last->next = entry;
    return entry;
}

TrackEntryRef AnimationState::insertAnimation(int track, AnimationRef animation, bool loop, double delay) {
    TrackEntryRef entry = makeEntry(track, std::move(animation), loop, {});
    entry->delay = std::max(0.0, delay);
    if (const TrackEntryRef current = getCurrent(track)) {
        entry->mixDuration = mixData->getMix(current->animation->name, entry->animation->name);
        // The queue moves to the new entry before setCurrent(), and its first entry is timed anew:
        // after an inserted animation of 1 second with a mix of 0.2 it comes at 0.8.
        entry->next = std::move(current->next);
        if (const TrackEntryRef& next = entry->next) {
            next->mixDuration = mixData->getMix(entry->animation->name, next->animation->name);
            next->delay = std::max(0.0, entry->animation->duration - next->mixDuration);
        }
    }
    setCurrent(track, entry);
    drain();
    return entry;
}

// An entry without timelines takes the track and the old one fades out beneath it. applyTrack()
// frees the track once nothing is mixing or queued. A free track is left alone.
void AnimationState::setEmptyAnimation(int track, double mixDuration) {
    TrackEntryRef current = getCurrent(track);
    if (!current) return;
    static const std::shared_ptr<const Animation> empty = Animation::createEmpty("<empty>");
    auto entry = std::make_shared<TrackEntry>();
    entry->trackIndex = track;
    entry->animation = empty;
    entry->isEmpty = true;
    entry->mixDuration = mixDuration;
    disposeQueued(*current);
    setCurrent(track, entry);
    drain();
}

void AnimationState::setEmptyAnimations(double mixDuration) {
    // Walks a copy, because the drain() in each call lets listeners change tracks.
    for (const auto& [track, entry] : std::map(tracks)) setEmptyAnimation(track, mixDuration);
}

void AnimationState::clearTrack(int track) {
    TrackEntryRef current = getCurrent(track);
    if (!current) return;
    freeTrack(std::move(current));
    drain();
}

void AnimationState::clearTracks() {
    for (const auto& [track, entry] : std::map(tracks)) clearTrack(track);
}

TrackEntryRef AnimationState::getCurrent(int track) const {
    auto found = tracks.find(track);
    return found == tracks.end() ? nullptr : found->second;
}

void AnimationState::jump(TrackEntry& entry, double animationTime) {
    // With the applied times set as well, the next step starts from here and doesn't fire the
    // events skipped over. The rounds played so far are forgotten.
    entry.trackTime = entry.appliedTrackTime = entry.appliedAnimationTime = animationTime;
    // What this step had still to tell lies on the way that is not taken now.
    std::erase_if(notices, [&](const Notice& notice) {
        return notice.entry.get() == &entry &&
               (notice.happening == Happening::event || notice.happening == Happening::complete);
    });
}

void AnimationState::setCurrent(int track, TrackEntryRef entry) {
    TrackEntryRef before = getCurrent(track);
    tracks[track] = entry;
    arePlansValid = false;
    if (before) {
        notice(Happening::interrupt, before);
        // An entry that was shown stays in the chain until applyTrack() finds the new one's mix
        // complete.
        if (before->wasApplied()) {
            entry->mixingFrom = before;
        } else {
            // Nobody has seen it: what it was to replace is replaced by the new one.
            entry->mixingFrom = std::move(before->mixingFrom);
            // Its mixingFrom has just been moved away, so end() stops after this one entry.
            end(before);
        }
        collectChain(entry);
        // A seventeenth entry means that chain[15] still mixes from something; that tail ends at
        // once.
        if (chain.size() > longestChain) end(std::move(chain[longestChain - 1]->mixingFrom));
    }
    notice(Happening::start, entry);
}

void AnimationState::freeTrack(TrackEntryRef current) {
    tracks.erase(current->trackIndex);
    arePlansValid = false;
    disposeQueued(*current);
    end(std::move(current));
}

void AnimationState::end(TrackEntryRef entry) {
    while (entry) {
        notice(Happening::end, entry);
        notice(Happening::dispose, entry);
        entry = std::exchange(entry->mixingFrom, nullptr);
    }
}

void AnimationState::disposeQueued(TrackEntry& entry) {
    // These never started, so dispose is the one notice they get.
    for (TrackEntryRef queued = std::move(entry.next); queued; queued = std::exchange(queued->next, nullptr))
        notice(Happening::dispose, queued);
}

// ---- Time ----

void AnimationState::update(double seconds) {
    seconds *= timeScale;
    for (auto at = tracks.begin(); at != tracks.end();) {
        TrackEntryRef current = at->second;
        ++at;  // the track may become free
        advance(current, seconds);
    }
    // Told after the loop, because a listener that frees a track could take away the one the
    // iterator stands on.
    drain();
}

void AnimationState::advance(const TrackEntryRef& current, double seconds) {
    double step = seconds * current->timeScale;
    if (current->delay > 0) {
        current->delay -= step;
        if (current->delay > 0) return;
        // What is left over goes into the track time: a delay of 0.3 and a step of 0.5 leave 0.2.
        // planBlends() skipped the entry while it waited, so the plans are out of date.
        step = -current->delay;
        current->delay = 0;
        arePlansValid = false;
    }
    // Entries change one step after the end was shown, so that its last events and its completion are told.
    double shown = current->appliedTrackTime;
    if (!current->next && !current->mixingFrom && shown >= current->trackEnd) return freeTrack(current);

    current->trackTime += step;
    for (TrackEntry* entry = current.get(); entry->mixingFrom; entry = entry->mixingFrom.get()) {
        // Fades run on the time of the state, unlike the track times, which follow the timeScale
        // of their entries.
        entry->mixTime += seconds;
        entry->mixingFrom->trackTime += seconds * entry->mixingFrom->timeScale;
    }
    if (current->next && current->wasApplied() && shown >= current->next->delay) {
        TrackEntryRef next = std::move(current->next);
        // Track time past the delay, turned back into seconds: 2.1 against a delay of 2 at
        // timeScale 1 is 0.1, which starts a next entry of timeScale 2 at 0.2. The test keeps a
        // timeScale of 0 from dividing.
        double over = current->timeScale != 0 ? (current->trackTime - next->delay) / current->timeScale : 0;
        next->delay = 0;
        next->trackTime = std::max(0.0, over * next->timeScale);
        setCurrent(current->trackIndex, next);
    }
}

// ---- Pose ----

void AnimationState::collectChain(const TrackEntryRef& current) {
    // Index 0 is the current entry and higher ones are older. The vector is shared, so a further
    // call overwrites what an earlier caller collected.
    chain.clear();
    for (TrackEntryRef entry = current; entry; entry = entry->mixingFrom) chain.push_back(entry);
}

// Works out once for every change of the tracks what each timeline is blended with. The lowest one that keys a property
// starts from the setup pose. One that is replaced stays whole beneath a replacement that keys the same property, and
// fades out beneath one that doesn't.
void AnimationState::planBlends() {
    arePlansValid = true;
    std::set<std::pair<int, const void*>> keyed;
    for (const auto& [track, current] : tracks) {
        if (current->delay > 0) continue;
        collectChain(current);
        // From old to new, within tracks from low to high: the order in which apply() works.
        // isFromSetup holds just for that order.
        for (std::size_t k = chain.size(); k-- > 0;) {
            TrackEntry& entry = *chain[k];
            const auto& timelines = entry.animation->timelines;
            entry.blends.resize(timelines.size());
            for (std::size_t i = 0; i < timelines.size(); ++i) {
                TrackEntry::Blend& blend = entry.blends[i];
                blend.isFromSetup = keyed.insert(propertyOf(*timelines[i])).second;
                blend.fadedBy = 0;
                // Bit j stands for chain[j], a newer entry without this property. If chain[0]
                // lacks it and chain[1] has it, a timeline of chain[2] gets fadedBy 1.
                for (std::size_t j = 0; j < k; ++j)
                    if (!chain[j]->animation->hasProperty(timelines[i]->getPropertyId())) blend.fadedBy |= 1u << j;
            }
        }
    }
}

void AnimationState::apply(Skeleton& skeleton) {
    if (!arePlansValid) planBlends();
    for (auto at = tracks.begin(); at != tracks.end();) {
        TrackEntryRef current = at->second;
        ++at;  // the track may become free
        if (current->delay <= 0) applyTrack(skeleton, current);
    }
    // drain() waits until here, because a listener that sets an animation refills chain through
    // setCurrent().
    chain.clear();
    drain();
}

void AnimationState::applyTrack(Skeleton& skeleton, const TrackEntryRef& current) {
    collectChain(current);
    for (std::size_t k = chain.size(); k-- > 0;) applyEntry(skeleton, chain[k], k);

    // Looks from the newest entry back: behind the first one that is fully mixed in, the whole
    // rest ends together. This comes after the poses, which still need the chain.
    for (const TrackEntryRef& entry : chain) {
        if (!entry->mixingFrom || entry->mix() < 1) continue;
        end(std::move(entry->mixingFrom));
        arePlansValid = false;
        break;
    }
    if (current->isEmpty && !current->mixingFrom && !current->next) freeTrack(current);
}

// The entry has been replaced by the first `replacedBy` ones of the chain.
void AnimationState::applyEntry(Skeleton& skeleton, const TrackEntryRef& entry, std::size_t replacedBy) {
    double nextMix = replacedBy > 0 ? chain[replacedBy - 1]->mix() : 0;
    double share = entry->alpha * entry->mix();
    // A replaced entry falls silent, completion included, once the mix of its replacement reaches
    // eventThreshold.
    bool hasEvents = replacedBy == 0 || nextMix < entry->eventThreshold;

    TimelineStep step;
    step.lastTime = entry->appliedAnimationTime;
    step.time = entry->animationTime();
    fired.clear();
    step.events = hasEvents ? &fired : nullptr;

    // Kept unmirrored for noticeProgress() and for the next step's lastTime.
    const double time = step.time;
    const bool isReversed = entry->animation->isReversed();
    if (isReversed) {
        step.time = entry->animation->duration - step.time;
        step.lastTime = entry->animation->duration - step.lastTime;
    }

    const auto& timelines = entry->animation->timelines;
    for (std::size_t i = 0; i < timelines.size(); ++i) {
        const Timeline& timeline = *timelines[i];
        // Events on the way back are those between the two times all the same.
        if (isReversed && timeline.type == TimelineType::event) {
            TimelineStep way = step;
            // With a duration of 2, going from 0.5 to 0.75 was mirrored to 1.5 and 1.25; the swap
            // gives the event timeline 1.25 to 1.5.
            std::swap(way.time, way.lastTime);
            if (way.lastTime <= 0 && way.time > 0) way.lastTime = -1;  // the first event is the last one to be met
            timeline.apply(skeleton, way);
            continue;
        }
        TrackEntry::Blend& blend = entry->blends[i];
        step.isFromSetup = blend.isFromSetup;
        step.isMixingOut = replacedBy > 0;
        step.alpha = share;
        step.turn = nullptr;
        if (isKeptWhole(timeline.type)) {
            double threshold =
                timeline.type == TimelineType::attachment ? entry->attachmentThreshold : entry->drawOrderThreshold;
            // With a threshold of 0.5 a replaced attachment stays while the next mix is 0.4 and is
            // skipped at 0.6, unless it starts from the setup pose: then it is applied, marked as
            // mixing out.
            if (nextMix < threshold) step.isMixingOut = false;
            if (step.isMixingOut && !step.isFromSetup) continue;
        } else if (timeline.type != TimelineType::event) {
            // Fadings multiply: replacements without this property at mixes of 0.25 and 0.5 leave
            // 0.75 * 0.5 = 0.375 of the share. A replacement that has it sets no bit, so the value
            // beneath stays whole and doesn't sag during the mix.
            for (std::uint32_t j = 0, faded = blend.fadedBy; faded != 0; ++j, faded >>= 1)
                if (faded & 1) step.alpha *= 1 - chain[j]->mix();
            // Even at alpha 0 the lowest timeline of a property has to run, as the ones above it
            // count on its start from the setup pose.
            if (step.alpha == 0 && !step.isFromSetup) continue;
            if (step.alpha != 1) step.turn = &blend.turn;
        }
        timeline.apply(skeleton, step);
    }
    // Must come before the applied times are updated, since it compares with the old
    // appliedTrackTime.
    if (hasEvents && !entry->isEmpty) noticeProgress(entry, time);
    entry->appliedTrackTime = entry->trackTime;
    entry->appliedAnimationTime = time;
}

// ---- What is told ----

void AnimationState::noticeProgress(const TrackEntryRef& entry, double time) {
    double duration = entry->animation->duration;
    double before = entry->appliedTrackTime;
    bool isRound = entry->loop && duration > 0;
    // With a duration of 2, going from 3.9 to 4.1 passes from round 1 to round 2. A step across
    // several rounds is still one completion, and a negative time counts as round 0.
    bool isComplete = isRound ? std::floor(entry->trackTime / duration) > std::floor(std::max(0.0, before) / duration)
                              : entry->trackTime >= duration && before < duration;
    // Events of the old round come before its completion, those of the new one after it.
    auto isOfNewRound = [&](const Event* event) {
        double at = entry->animation->isReversed() ? duration - event->time : event->time;
        return isRound && isComplete && at <= time;
    };
    for (const Event* event : fired)
        if (!isOfNewRound(event)) notice(Happening::event, entry, event);
    if (isComplete) notice(Happening::complete, entry);
    for (const Event* event : fired)
        if (isOfNewRound(event)) notice(Happening::event, entry, event);
}

void AnimationState::notice(Happening happening, const TrackEntryRef& entry, const Event* event) {
    // Holds the entry, which may be off its track by now, until it has been told.
    notices.push_back({happening, entry, event});
}

// A listener may call anything here again: what comes of that is told after it, by the outermost call.
void AnimationState::drain() {
    if (isDraining) return;
    isDraining = true;
    while (!notices.empty()) {
        // Taken out first, because listeners may add notices or erase some through jump().
        Notice next = std::move(notices.front());
        notices.pop_front();
        tell(next);
    }
    isDraining = false;
}

void AnimationState::tell(const Notice& notice) {
    TrackEntry& entry = *notice.entry;
    auto call = [](const auto& callback, auto&... arguments) {
        if (!callback) return;
        auto kept = callback;  // it may replace itself
        platform::guarded([&] { kept(arguments...); });
    };
    if (notice.happening == Happening::event) {
        call(entry.onEvent, entry, *notice.event);
        call(listener.onEvent, entry, *notice.event);
        return;
    }
    // In the order of Happening, whose value is the index; event stands last there and has
    // returned above.
    static constexpr TrackListener::Listener TrackListener::*listeners[] = {
        &TrackListener::onStart, &TrackListener::onInterrupt, &TrackListener::onEnd,
        &TrackListener::onDispose, &TrackListener::onComplete};
    auto which = listeners[static_cast<int>(notice.happening)];
    call(entry.*which, entry);
    call(listener.*which, entry);
}

}  // namespace lib::skeleton
