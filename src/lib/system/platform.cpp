#include "lib/system/platform.h"

#include "platform/program/loop.h"
#include "platform/program/system_info.h"

namespace lib::pf {
namespace {

bool isNamed(const char* name) { return platform::systemInfo().platformName == name; }
bool isSet(const char* preference) { return platform::systemInfo().preferences.contains(preference); }

}  // namespace

bool isAndroid() { return isNamed("android"); }
bool isIos() { return isNamed("ios"); }
bool isWin32() { return isNamed("win32"); }
bool isMacOS() { return isNamed("macos"); }
bool isTvos() { return isNamed("tvos"); }
bool isLinux() { return isNamed("linux"); }
bool isMobile() { return isAndroid() || isIos(); }
bool isDesktop() { return isMacOS() || isWin32() || isLinux(); }
bool isSimulator() { return platform::systemInfo().environment == "simulator"; }
bool isIPad() { return platform::systemInfo().architecture.find("iPad") != std::string::npos; }
bool isWidescreen() { return platform::screen().pixelHeight > 1.6 * platform::screen().pixelWidth; }
bool isAndroidTablet() {
    double dots = platform::systemInfo().dotsPerInch;
    if (!isAndroid() || isSimulator() || dots <= 0) return false;
    return platform::screen().pixelWidth / dots > 3.25 && platform::screen().pixelHeight / dots > 5.4;
}
bool isTablet() { return isSimulator() ? !isWidescreen() : isAndroidTablet() || isIPad() || isDesktop(); }
bool isPhone() { return !isTablet(); }
bool isGooglePlayPC() { return isAndroid() && isSet("isGooglePlayPC"); }
bool isOnPC() { return isDesktop() || isSimulator() || isGooglePlayPC(); }
bool isHarmonyOS() { return isSet("isHarmonyOS"); }
bool isAndroidCard() { return isSet("isAndroidCard"); }
bool isNotArchived() { return isSet("isNotArchived"); }

}  // namespace lib::pf
