/*
 * Writes a vector as text with up to fourteen significant digits per coordinate.
 */
#include "lib/polygon/pairkit.h"

#include <cstdio>

namespace lib::pairkit {

std::string str(Point v) {
    char text[80];
    std::snprintf(text, sizeof text, "(%.14g,%.14g)", v.x, v.y);
    return text;
}

}  // namespace lib::pairkit
