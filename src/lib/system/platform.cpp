#include "lib/system/platform.h"

#include <algorithm>

#include "lib/system/app_config.h"
#include "platform/program/loop.h"
#include "platform/program/system_info.h"

namespace lib::pf {
namespace {

bool isNamed(const char* name) { return platform::systemInfo().platformName == name; }
bool isSet(const char* preference) { return platform::systemInfo().preferences.contains(preference); }

enum class ScreenSize { unknown, phone, tablet };

ScreenSize screenSize() {
    const auto [across, down] = platform::systemInfo().screenInches;
    if (across <= 0 || down <= 0) return ScreenSize::unknown;
    const bool isLarge = std::min(across, down) > 3.25 && std::max(across, down) > 5.4;
    return isLarge ? ScreenSize::tablet : ScreenSize::phone;
}

bool isLinuxPhone() { return isNamed("linux") && screenSize() == ScreenSize::phone; }

}  // namespace

bool isAndroid() { return isNamed("android"); }
bool isIos() { return isNamed("ios"); }
bool isWin32() { return isNamed("win32"); }
bool isMacOS() { return isNamed("macos"); }
bool isTvos() { return isNamed("tvos"); }
bool isLinux() { return isNamed("linux"); }
bool isMobile() { return isAndroid() || isIos() || isLinuxPhone(); }
bool isDesktop() { return isMacOS() || isWin32() || (isLinux() && !isLinuxPhone()); }
bool isSimulator() { return platform::systemInfo().environment == "simulator"; }
bool isIPad() { return platform::systemInfo().architecture.find("iPad") != std::string::npos; }
bool isWidescreen() { return platform::screen().pixelHeight > 1.6 * platform::screen().pixelWidth; }
bool isAndroidTablet() { return isAndroid() && !isSimulator() && screenSize() == ScreenSize::tablet; }
bool isTablet() {
    if (!appConfig().deviceClass.empty()) return appConfig().deviceClass != "phone";
    return isSimulator() ? !isWidescreen() : isAndroidTablet() || isIPad() || isDesktop();
}
bool isPhone() { return !isTablet(); }
bool isGooglePlayPC() { return isAndroid() && isSet("isGooglePlayPC"); }
bool isOnPC() { return isDesktop() || isSimulator() || isGooglePlayPC(); }
bool isHarmonyOS() { return isSet("isHarmonyOS"); }
bool isAndroidCard() { return isSet("isAndroidCard"); }
bool isNotArchived() { return isSet("isNotArchived"); }

}  // namespace lib::pf
