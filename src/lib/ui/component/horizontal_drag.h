#pragma once

#include "lib/ui/component/pull_out.h"

namespace lib {

// For horizontal strips: upward.
class HorizontalDrag : public PullOut {
public:
    HorizontalDrag(platform::DisplayObject* target, Params params)
        : PullOut(target, std::move(params), {106, -167.5, -12.5}) {}
};

}  // namespace lib
