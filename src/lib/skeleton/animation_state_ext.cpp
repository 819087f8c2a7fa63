/*
 * Offers reversed and unfaded starts by name, and builds new animations out of single frames of
 * existing ones. generateAnimation() sorts the picked frames by what their timelines change,
 * timelineOf() chooses the kind, and copied() makes the new timeline; translations, events and
 * deforms need more than their values copied. The result is added to the skeleton data.
 */
#include "lib/skeleton/animation_state_ext.h"

#include <cctype>

#include "lib/skeleton/bone_timelines.h"
#include "lib/skeleton/constraint_timelines.h"
#include "lib/skeleton/linear.h"
#include "lib/skeleton/skeleton_timelines.h"
#include "lib/skeleton/slot_timelines.h"

namespace lib::skeleton {

TrackEntryRef AnimationStateExt::setAnimationReverseByName(int track, const std::string& name, bool loop,
                                                           TrackListener listener) {
    // The name gets _reverse at its end, and the mix times are looked up by that longer name.
    return setAnimation(track, std::make_shared<AnimationReverse>(*find(name)), loop, std::move(listener));
}

TrackEntryRef AnimationStateExt::addAnimationReverseByName(int track, const std::string& name, bool loop, double delay,
                                                           TrackListener listener) {
    return addAnimation(track, std::make_shared<AnimationReverse>(*find(name)), loop, delay, std::move(listener));
}

TrackEntryRef AnimationStateExt::insertAnimationByName(int track, const std::string& name, bool loop, double delay) {
    return insertAnimation(track, find(name), loop, delay);
}

TrackEntryRef AnimationStateExt::setAnimationByName2(int track, const std::string& name, bool loop,
                                                     TrackListener::Listener onStart) {
    // Looked up before the track is cleared, so an unknown name throws with the track untouched.
    // On the free track the new entry has nothing to fade out.
    const AnimationRef animation = find(name);
    clearTrack(track);
    return setAnimation(track, animation, loop, {.onStart = std::move(onStart)});
}

// ---- Animations made of frames ----

namespace {

// The time of a PickedFrame counts in these units: 30 of them are 0.999 seconds.
constexpr double timeUnit = 0.0333;  // seconds

// One frame of the new timeline: where it comes from, and when it comes.
struct Source {
    const Timeline* timeline;
    int frame;
    double time;
    platform::Point translate;
};

struct Picked {
    std::string animation;
    int frame = 0;
};
Picked pickedBy(const std::string& meta) {
    // The last dash counts when nothing but digits follows it: walk-3 is frame 2 of walk, counted
    // from 0, and walk-0 gives frame 0 as walk-1 does. run-fast stays a whole name, at frame 0.
    const std::size_t dash = meta.rfind('-');
    if (dash == std::string::npos || dash + 1 == meta.size() ||
        !std::all_of(meta.begin() + dash + 1, meta.end(), [](unsigned char c) { return std::isdigit(c); }))
        return {meta};
    return {meta.substr(0, dash), std::max(1, std::atoi(meta.c_str() + dash + 1)) - 1};
}

// Where the first bone, or the one with a circle, stands in the new frame.
Point placed(Point p, int bone, const Source& source, const GenerateOptions& options) {
    if (bone == 0) {
        // Moved first and mirrored then, so that flipX and flipY turn the translation too.
        p = p + source.translate;
        return {options.flipX ? -p.x : p.x, options.flipY ? -p.y : p.y};
    }
    // A point at exactly the origin is left there, even by flipX.
    if (bone != options.boneIdx || p == Point{}) return p;
    const Point centre = options.offset * -1;
    const double reach = (options.radius.x + options.radius.y) / 2, far = lengthOf(p - centre);
    // Pulled in along the line to the centre: with the centre at 0, 0 and radii of 40 and 60,
    // reach is 50, and the point 100, 0 becomes 50, 0.
    if (far > reach) p = centre + (p - centre) * (reach / far);
    // Mirrored about the centre, which keeps the distance from it and so the limit just applied.
    if (options.flipX) p.x = 2 * centre.x - p.x;
    return p;
}

template <class Kind>
std::shared_ptr<Timeline> copied(const std::vector<Source>& sources) {
    auto made = std::make_shared<Kind>(static_cast<int>(sources.size()));
    // The casts aren't checked: Kind has to be the type of all the sources, which
    // generateAnimation() gathers by property id.
    for (std::size_t i = 0; i < sources.size(); ++i)
        made->setFrame(static_cast<int>(i), sources[i].time,
                       static_cast<const Kind*>(sources[i].timeline)->getFrameValue(sources[i].frame));
    made->target = sources.front().timeline->target;
    return made;
}

std::shared_ptr<Timeline> translations(const std::vector<Source>& sources, const GenerateOptions& options) {
    auto made = std::static_pointer_cast<TranslateTimeline>(copied<TranslateTimeline>(sources));
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const auto value = made->getFrameValue(static_cast<int>(i));
        const Point p = placed({value[0], value[1]}, made->target, sources[i], options);
        made->setFrame(static_cast<int>(i), sources[i].time, {p.x, p.y});
    }
    return made;
}

std::shared_ptr<Timeline> events(const std::vector<Source>& sources) {
    auto made = std::make_shared<EventTimeline>(static_cast<int>(sources.size()));
    for (std::size_t i = 0; i < sources.size(); ++i) {
        // A copy, since the time is changed and the source animation goes on using its own event.
        auto event = std::make_shared<Event>(
            *static_cast<const EventTimeline*>(sources[i].timeline)->getFrameValue(sources[i].frame));
        event->time = sources[i].time;
        made->setFrame(static_cast<int>(i), std::move(event));
    }
    return made;
}

std::shared_ptr<Timeline> timelineOf(const std::vector<Source>& sources, const GenerateOptions& options) {
    // The first source speaks for the rest. A kind of timeline added later needs its case here,
    // because generateAnimation() reads lastFrameTime() from the result without asking for null.
    switch (sources.front().timeline->type) {
        case TimelineType::rotate: return copied<RotateTimeline>(sources);
        case TimelineType::translate: return translations(sources, options);
        case TimelineType::scale: return copied<ScaleTimeline>(sources);
        case TimelineType::shear: return copied<ShearTimeline>(sources);
        case TimelineType::attachment: return copied<AttachmentTimeline>(sources);
        case TimelineType::color: return copied<ColorTimeline>(sources);
        case TimelineType::twoColor: return copied<TwoColorTimeline>(sources);
        case TimelineType::event: return events(sources);
        case TimelineType::drawOrder: return copied<DrawOrderTimeline>(sources);
        case TimelineType::ikConstraint: return copied<IkConstraintTimeline>(sources);
        case TimelineType::transformConstraint: return copied<TransformConstraintTimeline>(sources);
        case TimelineType::pathConstraintPosition: return copied<PathConstraintPositionTimeline>(sources);
        case TimelineType::pathConstraintSpacing: return copied<PathConstraintSpacingTimeline>(sources);
        case TimelineType::pathConstraintMix: return copied<PathConstraintMixTimeline>(sources);
        case TimelineType::deform: {
            // copied() takes over frames and target, but not the attachment that the deform
            // belongs to.
            auto made = copied<DeformTimeline>(sources);
            static_cast<DeformTimeline&>(*made).attachment =
                static_cast<const DeformTimeline*>(sources.front().timeline)->attachment;
            return made;
        }
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<const Animation> generateAnimation(SkeletonData& data, const std::string& name,
                                                   const std::vector<PickedFrame>& frames,
                                                   const GenerateOptions& options) {
    // By what they move; two attachments of one slot are deformed each for itself.
    std::map<std::pair<int, const void*>, std::vector<Source>> moved;
    // Frames go into the new timelines in the order of the list, not sorted by time. An unknown
    // animation, or a timeline too short for the frame, adds nothing, so a timeline may end up
    // with fewer frames than were picked.
    for (const PickedFrame& frame : frames) {
        const Picked picked = pickedBy(frame.meta);
        const auto animation = data.findAnimation(picked.animation);
        if (!animation) continue;
        for (const auto& timeline : animation->timelines) {
            if (picked.frame >= timeline->getFrameCount()) continue;
            const void* part = timeline->type == TimelineType::deform
                                   ? static_cast<const DeformTimeline&>(*timeline).attachment
                                   : nullptr;
            moved[{timeline->getPropertyId(), part}].push_back(
                {timeline.get(), picked.frame, frame.time * timeUnit, frame.translate});
        }
    }
    Animation::Timelines timelines;
    double duration = 0;
    for (const auto& [what, sources] : moved) {
        timelines.push_back(timelineOf(sources, options));
        // The latest last frame of the timelines; when no frame was found, the animation has no
        // timelines and lasts 0.
        duration = std::max(duration, timelines.back()->lastFrameTime());
    }
    auto made = std::make_shared<const Animation>(name, std::move(timelines), duration);
    data.addAnimation(made);
    return made;
}

}  // namespace lib::skeleton
