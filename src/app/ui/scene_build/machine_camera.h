#pragma once

#include "lib/game/camera.h"
#include "platform/shapes.h"

namespace app {

class MachineManager;
namespace parts {
class Base;
}

// Lets the view follow a marble during a run, once it has left the screen. A frame marks the marble. The switch on the
// build page turns it on and off; what to follow is known all the time.
class MachineCamera {
public:
    explicit MachineCamera(MachineManager& machine);
    ~MachineCamera();

    bool isOpened() const { return opened; }
    void setIsCameraTracingOpened(bool value) { opened = value; }  // for the next run
    bool toggleCameraTracing();                                    // during a run; answers the new state

    void startCameraTracing();
    void stopCameraTracing();

    platform::DisplayObject* focusObject() const { return camera.getFocusObject(); }
    void setFocusObject(platform::DisplayObject* object);
    void replaceFocusObject(platform::DisplayObject* before, platform::DisplayObject* now);  // a marble has jumped
    void hideTracing(platform::DisplayObject* object);                                       // it is taken away
    void changeFocusToNearby(platform::DisplayObject* object);  // the marble is gone: on to the nearest other one

private:
    bool followVisibleMarble();
    void show();
    void rest();  // nothing to follow
    void enterFrame();
    platform::Point offset() const;
    double slowRatio() const;
    double ratio() const;  // of the way that the view makes up in a frame

    MachineManager& machine;
    lib::Camera camera;
    platform::Ref<platform::Rect> mark;
    bool opened = false;
};

}  // namespace app
