/*
 * Takes the platform's screen figures into the shared numbers of the header, which keep their
 * starting values until measure() has run, and rounds points to whole pixels.
 */
#include "lib/screen.h"

#include "platform/program/loop.h"

namespace lib::screen {

void measure() {
    const platform::Screen& seen = platform::screen();
    W = seen.contentWidth;
    H = seen.contentHeight;
    CX = W / 2;
    CY = H / 2;
    AW = RW = seen.actualWidth;
    AH = RH = seen.actualHeight;
    L = seen.originX;
    T = seen.originY;
    R = L + AW;
    B = T + AH;
    SCREEN_BOUNDS = {L, T, R, B, false};
    IPAD_SCALE = W / 2048;
    double across = seen.pixelWidth / 2048.0, down = seen.pixelHeight / 1536.0;
    RATIO = std::min(across, down);
    RATIO_MAX = std::max(across, down);
}

double getPixelsPerUnit() { return platform::screen().pixelsPerUnit; }

platform::Point pixelPerfectClamp(double x, double y) {
    const double pixels = getPixelsPerUnit();
    // At 2 pixels per unit 10.3 becomes round(20.6) / 2 = 10.5.
    return {std::round(x * pixels) / pixels, std::round(y * pixels) / pixels};
}

}  // namespace lib::screen
