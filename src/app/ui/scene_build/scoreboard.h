#pragma once

#include <memory>

#include "app/ui/scene_build/marble_board.h"
#include "lib/system/transition_manager.h"

namespace app {

class MachineManager;
class MarbleFlights;

// The bar along the lower edge of the screen: every marble that has arrived, with its number.
class Scoreboard : public MarbleBoard {
public:
    Scoreboard(MachineManager& mgr, platform::Group* parent);

    void update(parts::Base* marble, platform::DisplayObject* source = nullptr) override;
    int countMarbles() const override { return index; }
    platform::Group* getMarblesGroup() const override { return bigGroup.get(); }
    void show();
    void hide() override;
    void clearSelf() override;

protected:
    ~Scoreboard() override;

private:
    platform::Ref<platform::Container> container;
    platform::Ref<platform::Group> bigGroup;  // a number and a slot for each marble
    platform::Point initPos, hidePos;
    double sumX = 0, sumY = 0;  // place of the next slot
    int index = 0;
    bool isShowed = false;
    std::unique_ptr<MarbleFlights> flights;
    lib::TransitionManager transMgr;
};

}  // namespace app
