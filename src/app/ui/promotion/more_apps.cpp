#include "app/ui/promotion/more_apps.h"

#include "app/ui/promotion/banner.h"
#include "lib/collections/data_manager.h"
#include "lib/system/app_config.h"
#include "lib/system/platform.h"
#include "lib/system/settings.h"
#include "lib/system/store.h"
#include "platform/program/system_info.h"

namespace app {

using platform::Json;

namespace {

constexpr const char* moreAppsFile = "moreapps.data";
constexpr double firstChance = 0.4, laterChance = 0.2;

std::string addressFor(const std::string& store) {
    if (store != "huawei" && store != "google" && store != "amazon") return lib::settings().developerPage;
    const std::string& site = lib::settings().webSite;
    return site.empty() ? "" : site + store + "_apps?" + platform::systemInfo().packageId;
}

}  // namespace

Json MoreApps::getData() { return loadCounters(moreAppsFile, {{"times", 0}, {"rate", firstChance}}); }

void MoreApps::setData(Json data) {
    data["times"] = data["times"].get<int>() + 1;
    data["rate"] = laterChance;
    lib::Data::save(moreAppsFile, data);
}

MoreApps::MoreApps(MyScene& context, platform::Group* parent, std::string address) : url(std::move(address)) {
    if (url.empty()) url = addressFor(lib::getTargetStore());
    if (url.empty() || lib::pf::isMacOS() || lib::appConfig().serviceCommon.adDisabled || !isDrawn(getData()["rate"])) return;
    view = std::make_unique<Banner>(context, parent, "extlib/pomi_services/moreapps", [this] { open(); });
    view->view()->name = "more apps";
}

MoreApps::~MoreApps() = default;

void MoreApps::show() {
    if (view) view->show();
}

void MoreApps::open() {
    platform::openBrowser(url);
    setData(getData());
    view->hide();
}

}  // namespace app
