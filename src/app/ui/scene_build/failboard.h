/*
 * Declares a marble board that can be shown and hidden, with a place for each state and with
 * timers and transitions of its own.
 */
#pragma once

#include <memory>

#include "app/ui/scene_build/marble_board.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "platform/shapes.h"

namespace app {

class MachineManager;
class MarbleFlights;

// A short column at the right edge that shows the last lost marbles for three seconds.
class Failboard : public MarbleBoard {
public:
    Failboard(MachineManager& mgr, platform::Group* parent);

    void update(parts::Base* marble, platform::DisplayObject* source = nullptr) override;
    int countMarbles() const override { return index; }
    platform::Group* getMarblesGroup() const override { return bigGroup.get(); }
    void show();
    void hide() override;
    void clearSelf() override;

protected:
    // Defined outside the header because the unique_ptr needs the full MarbleFlights type to
    // delete it, and here that is only declared.
    ~Failboard() override;

private:
    platform::Ref<platform::Rect> base;
    platform::Ref<platform::Group> bigGroup;
    platform::Point initPos, hidePos;
    int index = 0;
    bool isShowed = false;
    std::unique_ptr<MarbleFlights> flights;
    platform::TimerRef hideTimer;
    // Members are destroyed in reverse order, so both managers go before the timer reference and
    // the display objects above.
    lib::TimerManager timerMgr;
    lib::TransitionManager transMgr;
};

}  // namespace app
