#include "lib/spare/vector2.h"

#include <cstdio>

namespace lib {

std::string Vector::toString() const {
    char text[80];
    std::snprintf(text, sizeof text, "(%.14g, %.14g)", x, y);
    return text;
}

}  // namespace lib
