#pragma once

#include "platform/basics/geometry.h"

// The screen in content units. A window that changes scales what is there; the next screen is made for its new shape.
namespace lib::screen {

inline double W = 2048, H = 1536;    // the content area
inline double AW = 2048, AH = 1536;  // the visible area; RW and RH are the same
inline double RW = 2048, RH = 1536;
inline double L = 0, R = 2048, T = 0, B = 1536;
inline double CX = 1024, CY = 768;
inline platform::Bounds SCREEN_BOUNDS{0, 0, 2048, 1536, false};  // L, T, R and B in one
inline double RATIO = 1, RATIO_MAX = 1;  // pixels a design unit
inline double IPAD_SCALE = 1;

// A side of what covers the visible area whatever shape it takes.
inline double widestSide() { return 4 * (W > H ? W : H); }

void measure();  // takes the numbers from the platform

double getPixelsPerUnit();
inline double getUnitPerPixel() { return 1 / getPixelsPerUnit(); }
platform::Point pixelPerfectClamp(double x, double y);  // the nearest whole pixel

}  // namespace lib::screen

namespace lib {

// A size of the 2048-wide design in content units.
inline double ppi(double designUnits) { return screen::IPAD_SCALE * designUnits; }

}  // namespace lib
