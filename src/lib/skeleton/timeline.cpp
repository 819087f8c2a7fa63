/*
 * Looks up the key that holds at a time by binary search.
 */
#include "lib/skeleton/timeline.h"

#include <algorithm>

namespace lib::skeleton {

int Timeline::frameAt(double time) const {
    return static_cast<int>(std::upper_bound(times.begin(), times.end(), time) - times.begin()) - 1;
}

}  // namespace lib::skeleton
