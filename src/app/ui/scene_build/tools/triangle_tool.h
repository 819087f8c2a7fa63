#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// Moves the three corners of a triangle one by one.
class TriangleTool : public FrameTool {
public:
    explicit TriangleTool(MachineManager& mgr);

protected:
    void layOut() override;
    void onHandleMoved(int handle, const platform::TouchEvent& event) override;

private:
    void pointHandlesOutwards();
    void updateTarget();
    void forgetRotation();  // the corners alone say how the triangle lies
    platform::Bounds boxOfHandles() const;  // on the screen
};

}  // namespace app
