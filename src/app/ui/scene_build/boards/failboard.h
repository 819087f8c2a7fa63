#pragma once

#include "app/ui/scene_build/boards/marble_board.h"
#include "lib/system/timer_manager.h"
#include "platform/display/shapes.h"

namespace app {

// A short column at the right edge that shows the last lost marbles for three seconds.
class Failboard : public MarbleBoard {
public:
    Failboard(MachineManager& mgr, platform::Group* parent);

    void update(parts::Base* marble, platform::DisplayObject* source = nullptr) override;
    void hide() override;

private:
    platform::Ref<platform::Rect> base;
    platform::TimerRef hideTimer;
    lib::TimerManager timerMgr;
};

}  // namespace app
