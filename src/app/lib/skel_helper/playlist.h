#pragma once

#include <memory>
#include <string>
#include <vector>

#include "lib/system/timer_manager.h"

namespace app {

class SkelAnimation;

// Plays animations and pauses one after the other on one track, over and over. The text lists them:
//
//     idle=2;delay=1.5;blink;jump=r_3;wave=0
//
// is idle twice, a pause of 1.5 seconds, blink once, jump one to three times (drawn anew in every pass), then wave
// without end.
class Playlist : public std::enable_shared_from_this<Playlist> {
public:
    Playlist(SkelAnimation& skel, std::string text, int track = 0);

    // Starts the next item when the last one is over. The node calls it at every frame.
    void update();
    void setIsPlaying(bool value) { isPlaying = value; }
    void clearSelf();  // it does nothing any more

    struct Item {
        std::string animation;  // "" = a pause
        double seconds = 0;     // of the pause
        bool loop = false;
    };
    struct Decoded {
        std::vector<Item> items;
        bool isRandom = false;
    };
    static Decoded decode(const std::string& text);

private:
    void start(const Item& item);

    SkelAnimation& skel;
    const std::string data;
    const int trackIndex;
    Decoded list;
    std::size_t index = 0;  // of the next item
    bool isPlaying = false;
    lib::TimerManager timerMgr;
};

}  // namespace app
