#pragma once

#include "lib/ui/component/pull_out.h"

namespace lib {

// For vertical strips: to the right.
class VerticalDrag : public PullOut {
public:
    VerticalDrag(platform::DisplayObject* target, Params params) : PullOut(target, std::move(params), {80, -71, 66}) {}
};

}  // namespace lib
