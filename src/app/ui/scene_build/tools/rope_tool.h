#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

namespace parts {
class Connector;
}

// For connectors with two ends and more. Each has a handle, on an arm that points away from the others, and goes
// wherever the finger takes it, without steps.
class RopeTool : public FrameTool {
public:
    explicit RopeTool(MachineManager& mgr);

protected:
    void layOut() override;
    platform::Point checkMoveStatus(Grip& handle, platform::Point way) override;
    void onGestureBegan() override;
    void showResizeGroup(bool value) override;
    void showRotateGroup(bool) override { FrameTool::showRotateGroup(false); }
    void setFrameColor(platform::Color) override {}

private:
    parts::Connector& rope() const;
    std::vector<Grip*> handles() const;  // of its ends, in their order. Others may wait for a part with more
    void addArm();
    void findNeighbours();
    void turnArms();
    void keepApart(Grip& handle);
    void showDragRange();

    bool isBent = false;  // the connector has waypoints
};

}  // namespace app
