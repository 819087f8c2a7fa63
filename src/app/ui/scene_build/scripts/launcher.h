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
    void stop(bool noDetector = false) override;
    void changeTimeScale(double factor) override { timeScale = factor; }
    void pauseTime() override { prevFrame.paused = true; }
    void resumeTime() override { prevFrame.paused = false; }

protected:
    void onRemove() override;

private:
    void enterFrame(double milliseconds);
    void stopClock();

    double timeScale = 1;  // how much longer a second of the machine takes
    struct {
        bool paused = false, firstEnter = true;
        double pastTime = 0;  // ms
    } prevFrame;
};

}  // namespace app::parts
