#pragma once

#include "platform/display.h"

namespace app {

class MachineManager;

// Lets the view follow a marble during a run, once it has left the screen. The switch on the build page turns it on.
class MachineCamera {
public:
    explicit MachineCamera(MachineManager& machine);

    bool isOpened() const { return opened; }
    void setIsCameraTracingOpened(bool value) { opened = value; }  // for the next run
    bool toggleCameraTracing();                                    // at any time; answers the new state

private:
    MachineManager& machine;
    bool opened = false;
};

}  // namespace app
