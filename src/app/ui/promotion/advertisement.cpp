#include "app/ui/promotion/advertisement.h"

#include <ctime>

#include "app/lib/animation.h"
#include "app/lib/scene_helper.h"
#include "app/ui/promotion/webview.h"
#include "app/ui/status/calculater.h"
#include "lib/collections/data_manager.h"
#include "lib/graphics/paint.h"
#include "lib/system/app_config.h"
#include "lib/system/language_helper.h"
#include "lib/system/store.h"
#include "lib/ui/component/button.h"
#include "platform/program/log.h"
#include "platform/program/system_info.h"
#include "pomi_services/network/protocol.h"

namespace app {

using lib::Data;
using platform::Json;

namespace {

constexpr const char* cacheFile = "ad.cache";
constexpr const char* iconImage = "extlib/pomi_services/ad/icon.png";
constexpr double iconSize = 153;
constexpr int openingsBetweenNews = 10;
constexpr int mostTouches = 3;

int countOf(const Json& record, const char* key) {
    auto found = record.find(key);
    return found != record.end() && found->is_number_integer() ? found->get<int>() : 0;
}

Json loadCache() {
    Json cache = Data::load(cacheFile);
    if (!cache.is_object()) cache = Json::object();
    cache["open_times"] = countOf(cache, "open_times");
    Json& current = cache["current"];
    if (!current.is_object()) current = Json::object();
    current["touch_times"] = countOf(current, "touch_times");
    return cache;
}

bool isValid(const Json& ad) {
    if (!ad.is_object()) return false;
    for (const char* key : {"id", "title", "content", "url"})
        if (auto found = ad.find(key); found == ad.end() || found->is_null()) return false;
    return ad["title"].is_string() && ad["url"].is_string();
}

// What the server has sent, if it can be shown.
std::optional<Json> storedAd() {
    Json cache = loadCache();
    return isValid(cache["ad"]) ? std::optional(cache["ad"]) : std::nullopt;
}

}  // namespace

std::shared_ptr<Advertisement> Advertisement::create(MyScene& context, const Options& options) {
    std::shared_ptr<Advertisement> made(new Advertisement(context, options));
    made->addIcon(options);
    made->updateIcon();
    return made;
}

Advertisement::Advertisement(MyScene& context, const Options& options) : context(context), ratio(options.ratio) {}

void Advertisement::addIcon(const Options& options) {
    icon = platform::make<platform::Group>();
    icon->name = "letter";
    icon->insert(lib::newPicture(iconImage, iconSize * ratio, iconSize * ratio));
    icon->setVisible(false);
    icon->setPosition(options.x, options.y);
    lib::Button::Params params;
    params.onPress = [this](platform::TouchEvent&) { context.sndMgr->tap(); };
    params.onRelease = [this](platform::TouchEvent&) { openGate(); };
    lib::Component::add<lib::Button>(icon, params);
    if (options.parent) options.parent->insert(icon);
}

void Advertisement::openGate() {
    auto passed = [own = shared_from_this()] {
        if (own->updateTouchTimes() <= mostTouches) own->showAd();
        own->updateIcon();
    };
    platform::Point from = icon->contentBounds().centre();
    createACalculater(passed)->popupFrom(from);
}

// ---- Counting ----

int Advertisement::getOpenTimes() const { return loadCache()["open_times"]; }

void Advertisement::updateOpenTimes() {
    Json cache = loadCache();
    int times = cache["open_times"].get<int>() + 1;
    if (lib::appConfig().testMode || times % openingsBetweenNews == 0) get();
    cache["open_times"] = times;
    Data::save(cacheFile, cache);
}

int Advertisement::updateTouchTimes() {
    Json cache = loadCache();
    int times = cache["current"]["touch_times"].get<int>() + 1;
    cache["current"]["touch_times"] = times;
    Data::save(cacheFile, cache);
    return times;
}

// ---- News ----

void Advertisement::get() {
    const std::string address = urlOf(pomi_services::Operation::ad);
    if (address.empty()) return;  // nobody has news
    const auto& identity = pomi_services::identity();
    pomi_services::Form form{{"pkg", identity.appId},
                             {"app", identity.shareId},
                             {"store", lib::getTargetStore()},
                             {"lang", lib::language_helper::getCurrent()},
                             {"country", platform::systemInfo().country},
                             {"is_test", lib::appConfig().testMode ? "1" : "0"}};
    // The screen may be gone by then: what came is kept all the same.
    auto keepIt = [own = shared_from_this()](const platform::http::Reply& reply) {
        own->keep(Data::jsonDecode(reply.body).value_or(Json::object()));
    };
    auto failed = [](const platform::http::Reply&) { platform::log("no news from the server"); };
    pomi_services::link({address, "POST", pomi_services::encodeForm(form), keepIt, failed});
}

void Advertisement::keep(const Json& ad) {
    if (!isValid(ad)) return;
    Json cache = loadCache();
    bool isNew = !isValid(cache["ad"]) || cache["ad"]["id"] != ad["id"];
    if (isNew) cache["current"] = {{"id", ad["id"]}, {"touch_times", 0}};
    cache["ad"] = ad;
    Data::save(cacheFile, cache);
    if (isNew) updateIcon();
}

// ---- The icon ----

void Advertisement::updateIcon() {
    bool isTime = std::time(nullptr) > lib::appConfig().enableTime;
    if (!icon->parent() || icon->isRemoved() || lib::appConfig().serviceCommon.adDisabled || !isTime || !storedAd())
        return;
    int touches = loadCache()["current"]["touch_times"];
    icon->setVisible(touches < mostTouches);
    context.transMgr.cancel(icon.get());
    icon->setScale(1, 1);
    if (touches == 0) breath(icon, 1000, 0.1, &context.transMgr);
}

void Advertisement::showAd() {
    std::optional<Json> ad = storedAd();
    if (!ad) return;
    auto pop = ad->find("is_pop");
    bool isForBrowser = pop != ad->end() && !pop->is_null() && *pop != false;
    std::string address = (*ad)["url"];
    if (isForBrowser) platform::openBrowser(address);
    else platform::stage()->add<Webview>(context, (*ad)["title"], address, ratio)->popup();
}

}  // namespace app
