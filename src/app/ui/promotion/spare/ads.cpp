#include "app/ui/promotion/spare/ads.h"

#include "app/model/sound_manager.h"
#include "app/ui/status/calculater.h"
#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "lib/system/platform.h"
#include "lib/ui/component/button.h"
#include "lib/ui/popup.h"
#include "platform/files/files.h"
#include "platform/program/system_info.h"

namespace app {

namespace screen = lib::screen;
using platform::Field;

namespace {

constexpr const char* adsFile = "ads.data";

}  // namespace

AdsConfig& adsConfig() {
    static AdsConfig config;
    return config;
}

Ads::Ads(platform::Group* parent) : parent(parent), sndMgr(std::make_unique<SoundManager>()) {
    if (lib::pf::isAndroid() || lib::pf::isWin32()) return;
    if (auto entry = chosen()) offer(*entry);
}

Ads::~Ads() { transMgr.cancelAll(); }

// Each has its turn. A start without luck does not count.
std::optional<AdsConfig::Entry> Ads::chosen() {
    const AdsConfig& config = adsConfig();
    platform::Json data = lib::Data::load(adsFile, {{"times", 1}});
    int times = data.is_object() && data["times"].is_number_integer() ? data["times"].get<int>() + 1 : 2;
    auto save = [](int value) { lib::Data::save(adsFile, {{"times", value}}); };
    save(times);
    int turn = times - config.coachNums, count = static_cast<int>(config.advertisements.size());
    if (turn <= 0) return {};
    if (lib::randomBetween(1, 100) <= (1 - config.rate) * 100) {
        save(times - 1);
        return {};
    }
    if (count == 0 || (turn + count - 1) / count > config.repeatTimes) return {};
    return config.advertisements[(turn + count - 1) % count];
}

platform::Ref<platform::Group> Ads::addButton(platform::Group* group, const std::string& image, platform::Point at,
                                              std::function<void()> act) {
    auto button = group->add<platform::Group>();
    if (auto face = platform::newImage(image)) button->insert(face);
    button->setPosition(at);
    lib::Button::Params params;
    params.onPress = [this](platform::TouchEvent&) { sndMgr->tap(); };
    params.onRelease = [act = std::move(act)](platform::TouchEvent&) { act(); };
    lib::Component::add<lib::Button>(button, params);
    return button;
}

bool Ads::offer(const AdsConfig::Entry& entry) {
    std::string folder = adsConfig().baseImageDir + entry.name + "/";
    for (const char* name : {"a.png", "b.png", "c.png"})
        if (!platform::files::exists(folder + name, platform::Folder::resource)) return false;
    corner = addButton(parent, folder + "a.png", {}, [this, entry] {
        corner->setVisible(false);
        lib::Component::disable<lib::Button>(corner);
        openPicture(entry);
    });
    double width = corner->width(), height = corner->height();
    corner->setPosition(screen::R - width / 2, screen::B + height / 2);
    transMgr.add(corner, {{Field::y, screen::B - height / 2}}, {.time = 500, .delay = 500});
    return true;
}

void Ads::openPicture(const AdsConfig::Entry& entry) {
    std::string folder = adsConfig().baseImageDir + entry.name + "/";
    auto popup = parent->add<lib::Popup>();
    picture = popup;
    auto panel = popup->selectGroup;
    auto image = platform::newImage(folder + "c.png");
    if (!image) return picture->removeSelf();
    panel->insert(image);
    double width = image->width(), height = image->height();

    auto close = [this] {
        transMgr.cancelAll();
        picture->removeSelf();
    };
    addButton(panel, adsConfig().baseImageDir + "close.png", {0.45 * width, -0.45 * height}, close);
    addButton(panel, folder + "b.png", {0, 0.42 * height}, [close, entry] {
        createACalculater([close, entry] {
            close();
            platform::openBrowser(entry.url);
        });
    });
    transMgr.addFrom(panel, {{Field::y, screen::CY - height / 2}},
                     {.time = 1000, .easing = platform::ease::outElastic});
}

}  // namespace app
