/*
 * Places track time within the animation: held at the end, or wrapped in a loop.
 */
#include "lib/skeleton/track_entry.h"

#include <algorithm>
#include <cmath>

namespace lib::skeleton {

double TrackEntry::animationTime() const {
    double duration = animation->duration;
    if (!loop) return std::min(trackTime, duration);
    return duration > 0 ? std::fmod(trackTime, duration) : 0;
}

}  // namespace lib::skeleton
