#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// Moves and turns a launcher of marbles. Its button lets the player choose other marbles.
class MarbleLauncerTool : public FrameTool {
public:
    explicit MarbleLauncerTool(MachineManager& mgr);

    struct Edit {  // sent by the tool when the button was pressed
        parts::Base* launcher = nullptr;
    };

protected:
    void layOut() override;
    void onHandleMoved(int, const platform::TouchEvent&) override {}  // it has none
    void showHandles(bool value) override;

private:
    platform::Ref<platform::Group> editBttn;
};

}  // namespace app
