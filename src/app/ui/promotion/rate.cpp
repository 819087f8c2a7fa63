#include "app/ui/promotion/rate.h"

#include <ctime>

#include "app/ui/promotion/banner.h"
#include "app/ui/promotion/local_rate.h"
#include "lib/collections/data_manager.h"
#include "lib/system/app_config.h"
#include "lib/system/platform.h"
#include "lib/system/settings.h"
#include "lib/system/store.h"
#include "platform/program/system_info.h"

namespace app {

using platform::Json;

namespace {

constexpr const char* rateFile = "rate.data";
constexpr double firstRate = 0.3, laterRate = 0.15;
constexpr int mostUses = 4;
constexpr int quietOpenings = 10;

void openReview() {
    const std::string store = lib::getTargetStore();
    if (store != "huawei" && store != "google" && store != "amazon")
        platform::openBrowser("https://apps.apple.com/app/id" + lib::settings().appstoreAppId + "?action=write-review");
    else if (marketUtil())
        marketUtil()();
}

}  // namespace

std::function<void()>& marketUtil() {
    static std::function<void()> bridge;
    return bridge;
}

Json Rate::getData() { return loadCounters(rateFile, {{"times", 0}, {"tryTimes", 0}, {"rate", firstRate}}); }

void Rate::setData(Json data) {
    data["times"] = data["times"].get<int>() + 1;
    data["rate"] = laterRate;
    lib::Data::save(rateFile, data);
}

void Rate::updateTryTimes(Json& data) {
    data["tryTimes"] = data["tryTimes"].get<int>() + 1;
    lib::Data::save(rateFile, data);
}

Rate::Rate(MyScene& context, platform::Group* parent) : context(context) {
    if (lib::pf::isMacOS()) return;
    Json data = getData();
    bool hasLuck = isDrawn(data["rate"]);
    updateTryTimes(data);
    tryTimes = data["tryTimes"];
    bool isWanted = !lib::appConfig().serviceCommon.rateDisabled && data["times"].get<int>() < mostUses;
    if (!isWanted || tryTimes <= quietOpenings || !hasLuck) return;
    view = std::make_shared<Banner>(context, parent, "extlib/pomi_services/rate", [this] { ask(); });
    view->view()->name = "rate";
}

Rate::~Rate() = default;

void Rate::show() {
    if (view) view->show();
}

bool Rate::checkCanShowMoreApps() const {
    return !view && tryTimes > quietOpenings && std::time(nullptr) > lib::appConfig().enableTime;
}

void Rate::ask() {
    // A letter may arrive when the player has long been elsewhere.
    auto done = [shown = std::weak_ptr<Banner>(view)] {
        setData(getData());
        if (auto banner = shown.lock()) banner->hide();
    };
    auto like = [done] {
        openReview();
        done();  // also where no way leads to the shop: who has answered is not asked again at once
    };
    LocalRate::create(context, {.onLike = like, .onDislikeCompelte = done});
}

}  // namespace app
