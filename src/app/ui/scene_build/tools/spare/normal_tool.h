#pragma once

#include "app/ui/scene_build/tools/pin_tool.h"

namespace app {

// A pin tool whose range is as long and as high as the part.
class NormalTool : public PinTool {
public:
    using PinTool::PinTool;
    void setTarget(parts::Base* part) override;
};

}  // namespace app
