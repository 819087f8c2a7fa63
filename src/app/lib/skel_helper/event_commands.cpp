#include "app/lib/skel_helper/event_commands.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>

#include "app/lib/skel_helper/playlist.h"
#include "app/lib/skel_helper/skel_animation.h"
#include "app/lib/skel_helper/skel_config.h"
#include "lib/collections/helper.h"
#include "lib/skeleton/skeleton_error.h"
#include "lib/skeleton/skeleton_timelines.h"
#include "lib/text/string_ext.h"
#include "platform/program/log.h"

namespace app {

using namespace lib::skeleton;

namespace {

std::string drawOne(const std::string& text) {
    std::vector<std::string> choices = lib::fastSplit(text, '|');
    return choices.empty() ? "" : choices[lib::randomBetween(0, static_cast<int>(choices.size()) - 1)];
}

int trackIn(const std::string& text) { return static_cast<int>(std::clamp(numberIn(text).value_or(0), -1.0, 1e6)); }

void playSound(const std::string& id, int loops) {
    if (skelServices.findSound && skelServices.findSound(id)) skelServices.playSound(id, loops);
}

void stopSound(const std::string& id) {
    if (skelServices.findSound && skelServices.findSound(id)) skelServices.stopSound(id);
}

const Event* findEvent(const Animation& animation, const std::string& name) {
    for (const auto& timeline : animation.timelines) {
        if (timeline->type != TimelineType::event) continue;
        auto& events = static_cast<const EventTimeline&>(*timeline);
        for (int frame = 0; frame < events.getFrameCount(); ++frame)
            if (events.getFrameValue(frame)->data->name == name) return events.getFrameValue(frame).get();
    }
    return nullptr;
}

}  // namespace

std::optional<double> numberIn(const std::string& text) {
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    if (text.empty() || *end != 0 || !std::isfinite(number)) return {};
    return number;
}

EventCommands::EventCommands(SkelAnimation& node, int track, Callback onEvent)
    : node(node), track(track), onEvent(std::move(onEvent)) {}

void EventCommands::run(TrackEntry& entry, const Event& keyed) {
    auto other = renamed.find(&keyed);
    std::shared_ptr<const Event> kept = other == renamed.end() ? nullptr : other->second;
    const Event& event = kept ? *kept : keyed;

    const std::string& name = event.data->name;
    auto restAfter = [&](const char* prefix) -> std::optional<std::string> {
        if (!name.starts_with(prefix)) return {};
        return name.substr(std::char_traits<char>::length(prefix));
    };
    if (auto rest = restAfter("audio_")) playSound(drawOne(*rest), 0);
    else if (auto rest = restAfter("audio-loop_")) playSound(*rest, -1);
    else if (auto rest = restAfter("audio-stop_")) stopSound(*rest);
    else if (auto rest = restAfter("animate_")) animate(*rest);
    else if (auto rest = restAfter("playlist_")) startPlaylist(*rest);
    else if (auto rest = restAfter("stop_")) stop(*rest);
    else if (auto rest = restAfter("goto_")) jump(*rest, entry, keyed);

    if (onEvent) onEvent(entry, event);
}

void EventCommands::animate(const std::string& text) {
    std::vector<std::string> parts = lib::fastSplit(drawOne(text), ',');
    if (parts.empty()) return platform::log("Skeleton: an event starts an animation without a name");
    node.play(parts.size() > 1 ? trackIn(parts[1]) : 0, parts[0], {.loop = parts.size() > 2, .onEvent = onEvent});
}

void EventCommands::startPlaylist(const std::string& text) {
    auto before = node.playlists.find(track);
    if (before != node.playlists.end()) before->second->clearSelf();
    node.setEmptyAnimation(track, 0);
    node.playlists[track] = std::make_shared<Playlist>(node, text, track);
}

void EventCommands::stop(const std::string& text) {
    static const std::string fade = ",time=";
    auto isDigit = [&](std::size_t at) {
        return at < text.size() && std::isdigit(static_cast<unsigned char>(text[at]));
    };
    std::size_t at = text.find(fade);
    if (at == std::string::npos || at == 0 || !isDigit(at - 1) || !isDigit(at + fade.size()))
        return node.clearTrack(trackIn(text));
    std::size_t from = at;
    while (from > 0 && isDigit(from - 1)) --from;
    node.setEmptyAnimation(trackIn(text.substr(from, at - from)), std::atof(text.c_str() + at + fade.size()));
}

void EventCommands::jump(const std::string& text, TrackEntry& entry, const Event& keyed) {
    std::string tag = text.substr(0, text.find(','));
    std::vector<std::string> parts = lib::fastSplit(text.substr(tag.size()), ',');
    double count = parts.empty() ? 1 : numberIn(parts[0]).value_or(1);

    const Event* target = findEvent(*entry.animation, tag);
    if (!target) throw SkeletonError(entry.animation->name + " goto tag<" + tag + "> can't found!!!");
    node.state->jump(entry, target->time);
    if (count <= 0) return;

    auto data = std::make_shared<EventData>(*keyed.data);
    data->name = count > 1 ? "goto_" + tag + "," + std::to_string(static_cast<long>(count) - 1) : "gotoComplete_" + tag;
    auto next = std::make_shared<Event>(keyed);
    next->data = data;
    renamed[&keyed] = next;
}

}  // namespace app
