#pragma once

#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts {

// The rainbow ring that holds the marbles at the start of a run and turns them over with its paddles. After a while it
// is gone, and they roll on into the machine.
class Launcher : public Beam {
public:
    Launcher() : Beam(shapes::launcher) {}
    void start(IMachine& machine) override;
    void create(IMachine& machine) override;
    void tick(double ms) override;
    void stop(bool noDetector = false) override;

private:
    double pastTime = 0;  // ms
};

}  // namespace app::parts
