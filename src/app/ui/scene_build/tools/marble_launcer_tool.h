#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// Moves and turns a launcher of marbles. Its button lets the player choose other marbles.
class MarbleLauncerTool : public FrameTool {
public:
    explicit MarbleLauncerTool(MachineManager& mgr);

protected:
    void layOut() override;
    platform::Point checkMoveStatus(Grip&, platform::Point) override { return {}; }  // it has none
    void showResizeGroup(bool value) override { editBttn->setVisible(value); }

private:
    void edit();
    platform::Ref<platform::Group> editBttn;
};

}  // namespace app
