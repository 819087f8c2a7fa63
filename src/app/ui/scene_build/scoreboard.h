#pragma once

#include "app/ui/scene_build/marble_board.h"

namespace app {

// The bar along the lower edge of the screen: every marble that has arrived, with its number.
class Scoreboard : public MarbleBoard {
public:
    Scoreboard(MachineManager& mgr, platform::Group* parent);

    void update(parts::Base* marble, platform::DisplayObject* source = nullptr) override;
    void clearSelf() override;

private:
    double sumX = 0, sumY = 0;  // place of the next slot
};

}  // namespace app
