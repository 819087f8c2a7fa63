#include "app/lib/skel_helper/playlist.h"

#include <algorithm>
#include <cmath>

#include "app/lib/skel_helper/event_commands.h"
#include "app/lib/skel_helper/skel_animation.h"
#include "lib/collections/helper.h"
#include "lib/text/string_ext.h"

namespace app {

namespace {

constexpr double mostRepeats = 1000;

// How often, or how long: "3", "r_3" (drawn from 1 to 3), nothing = 1.
double readCount(std::string value, bool& isRandom) {
    if (!value.starts_with("r_")) return numberIn(value).value_or(1);
    isRandom = true;
    for (std::size_t at; (at = value.find("r_")) != std::string::npos;) value.erase(at, 2);
    return lib::randomBetween(1, static_cast<int>(std::clamp(numberIn(value).value_or(1), 1.0, mostRepeats)));
}

}  // namespace

Playlist::Playlist(SkelAnimation& skel, std::string text, int track)
    : skel(skel), data(std::move(text)), trackIndex(track), list(decode(data)) {}

Playlist::Decoded Playlist::decode(const std::string& text) {
    Decoded decoded;
    for (const std::string& part : lib::fastSplit(text, ';')) {
        std::vector<std::string> pair = lib::fastSplit(part, '=');
        if (pair.empty()) continue;
        double count = readCount(pair.size() > 1 ? pair[1] : "", decoded.isRandom);
        if (pair[0] == "delay") {
            decoded.items.push_back({"", count, false});
        } else if (count > 0) {
            int repeats = static_cast<int>(std::min(count, mostRepeats));
            decoded.items.insert(decoded.items.end(), repeats, {pair[0], 0, false});
        } else {
            decoded.items.push_back({pair[0], 0, true});
        }
    }
    return decoded;
}

void Playlist::update() {
    if (isPlaying || list.items.empty()) return;
    isPlaying = true;
    Item item = list.items[index];
    if (++index == list.items.size()) {
        index = 0;
        if (list.isRandom) list = decode(data);
    }
    start(item);
}

void Playlist::start(const Item& item) {
    if (item.animation.empty()) {
        timerMgr.setTimeout(item.seconds * 1000, [this] { isPlaying = false; });
        return;
    }
    SkelAnimation::PlayOptions options{.loop = item.loop};
    if (!item.loop) {
        options.onComplete = [self = weak_from_this()](lib::skeleton::TrackEntry&) {
            if (auto playlist = self.lock()) playlist->isPlaying = false;
        };
    }
    skel.play(trackIndex, item.animation, options);
}

void Playlist::clearSelf() {
    timerMgr.cancelAll();
    list.items.clear();
}

}  // namespace app
