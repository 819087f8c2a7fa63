#include "lib/ui/animation.h"

#include <cmath>

namespace lib {

void createBreatheEffect(platform::DisplayObject* object) {
    static long calls = 1;
    constexpr double degree = 3.14159265358979 / 180;
    const long step = (++calls) % 360;
    const double size = 1 + 0.1 * std::sin(5 * static_cast<double>(step) * degree);
    object->setScale(size, size);
}

}  // namespace lib
