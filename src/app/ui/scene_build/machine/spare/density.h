#pragma once

#include <vector>

namespace app {

namespace parts {
class Base;
}

// Parts that pins hold together weigh the same in the next run, as far as their material leaves it open.
void calcDensity(const std::vector<parts::Base*>& list);

}  // namespace app
