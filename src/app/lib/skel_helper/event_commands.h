#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "lib/skeleton/track_entry.h"

namespace app {

class SkelAnimation;

// What the events within an animation do, by their names. "|" parts alternatives, of which one is drawn.
//
//     audio_a|b                 plays a sound
//     audio-loop_a              plays it until audio-stop_a
//     animate_wave,1,loop|jump  starts another animation: name, track (0), and any third word to loop it
//     playlist_idle=2;blink     starts a playlist on this track (see playlist.h)
//     stop_2    stop_2,time=500 ends a track, at once or faded out over some ms
//     goto_tag  goto_tag,3      goes back to the event "tag", once or that often; with 0 every time
//
// There is one for each entry that plays: it counts the entry's jumps.
class EventCommands {
public:
    using Callback = std::function<void(lib::skeleton::TrackEntry&, const lib::skeleton::Event&)>;
    EventCommands(SkelAnimation& node, int track, Callback onEvent);

    // Does what the event says, then tells the caller's callback.
    void run(lib::skeleton::TrackEntry& entry, const lib::skeleton::Event& event);

private:
    void animate(const std::string& text);
    void startPlaylist(const std::string& text);
    void stop(const std::string& text);
    // A jump leaves its event with one jump less in its name.
    void jump(const std::string& text, lib::skeleton::TrackEntry& entry, const lib::skeleton::Event& keyed);

    SkelAnimation& node;
    const int track;
    const Callback onEvent;
    std::map<const lib::skeleton::Event*, std::shared_ptr<const lib::skeleton::Event>> renamed;
};

// The number that the whole text tells, if it does.
std::optional<double> numberIn(const std::string& text);

}  // namespace app
