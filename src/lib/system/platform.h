#pragma once

// What the program runs on. A phone is told by the size of its screen in inches; a Linux desktop, or a screen that
// doesn't tell its size, counts as a tablet with a mouse.
namespace lib::pf {

bool isAndroid();
bool isIos();
bool isWin32();
bool isMacOS();
bool isTvos();
bool isLinux();
bool isMobile();
bool isDesktop();
bool isSimulator();
bool isAndroidTablet();
bool isTablet();  // what isn't a phone, unless the settings say otherwise
bool isPhone();
bool isIPad();
bool isWidescreen();  // an upright screen taller than 1.6 times its width
bool isGooglePlayPC();  // a phone's program that runs on a computer
bool isOnPC();
bool isHarmonyOS();
bool isAndroidCard();
bool isNotArchived();

}  // namespace lib::pf
