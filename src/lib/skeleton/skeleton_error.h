#pragma once

#include <stdexcept>

namespace lib::skeleton {

// A skeleton file that can't be read, or a name that the skeleton does not have.
struct SkeletonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace lib::skeleton
