#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

namespace parts {
class Connector;
}

// For connectors with two to four ends. Each has a handle, on an arm that points away from the others, and
// goes wherever the finger takes it, without steps.
class RopeTool : public FrameTool {
public:
    explicit RopeTool(MachineManager& mgr);

protected:
    void layOut() override;
    platform::Point checkMoveStatus(int handle, platform::Point way) override;
    void onGestureBegan() override;
    void showResizeGroup(bool value) override;
    void showRotateGroup(bool) override { FrameTool::showRotateGroup(false); }
    void setFrameColor(platform::Color) override {}

private:
    parts::Connector& rope() const;
    int numHandles() const;
    void turnArms();
    void keepApart(int handle);
    void showDragRange();
};

}  // namespace app
