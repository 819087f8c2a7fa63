#pragma once

#include "app/ui/scene_build/tools/drag_tool.h"

namespace app {

// A disc around a small connector, large enough for a finger. It only moves the part.
class PinTool : public DragTool {
public:
    explicit PinTool(MachineManager& mgr);
    void setTarget(parts::Base* part) override;

protected:
    platform::Ref<platform::Rect> view;
};

}  // namespace app
