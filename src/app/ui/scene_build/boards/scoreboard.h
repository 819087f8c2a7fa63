#pragma once

#include "app/ui/scene_build/boards/marble_board.h"
#include "lib/ui/component/scrollable.h"

namespace app {

// The bar along the lower edge of the screen: every marble that has arrived, with its number. Fingers scroll it.
class Scoreboard : public MarbleBoard {
public:
    Scoreboard(MachineManager& mgr, platform::Group* parent) : Scoreboard(mgr, parent, lib::Axis::horizontal) {}

    void update(parts::Base* marble, platform::DisplayObject* source = nullptr) override;
    void clearSelf() override;

protected:
    Scoreboard(MachineManager& mgr, platform::Group* parent, lib::Axis axis);

private:
    platform::Point at(double along, double across) const;  // from the middle of the bar

    const lib::Axis axis;
    double length;     // of the bar
    double rowLength;  // of its slots; further ones begin a new row
    platform::Ref<platform::Group> dragGroup;  // what is scrolled
    double sumAlong = 0, sumAcross = 0;        // place of the next slot
};

// On phones it stands at the left edge.
class ScoreboardPhone : public Scoreboard {
public:
    ScoreboardPhone(MachineManager& mgr, platform::Group* parent) : Scoreboard(mgr, parent, lib::Axis::vertical) {}
};

}  // namespace app
