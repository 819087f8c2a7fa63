#pragma once

#include <optional>
#include <string>
#include <vector>

#include "lib/system/transition_manager.h"
#include "platform/display/shapes.h"

namespace app {

class SoundManager;

// Pictures of other games that come with this one. With the settings as they are, none is ever offered.
struct AdsConfig {
    struct Entry {
        std::string name;  // its folder
        std::string url;
    };
    std::vector<Entry> advertisements;
    double rate = 0;      // how often one is offered, from 0 to 1
    int repeatTimes = 0;  // how often all of them may come round
    int coachNums = 0;    // starts without any
    std::string baseImageDir = "extlib/pomi_services/ads/images/";
};
AdsConfig& adsConfig();

// Counts the starts in "ads.data" and offers an entry: a button in the lower right corner opens its picture, and behind
// the gate its page.
class Ads {
public:
    explicit Ads(platform::Group* parent);
    ~Ads();

    bool isOffered() const { return corner != nullptr; }

private:
    std::optional<AdsConfig::Entry> chosen();
    bool offer(const AdsConfig::Entry& entry);
    void openPicture(const AdsConfig::Entry& entry);
    platform::Ref<platform::Group> addButton(platform::Group* group, const std::string& image, platform::Point at,
                                             std::function<void()> act);

    platform::Ref<platform::Group> parent, corner, picture;
    std::unique_ptr<SoundManager> sndMgr;
    lib::TransitionManager transMgr;
};

}  // namespace app
