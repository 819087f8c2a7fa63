#pragma once

#include <vector>

#include "lib/game/camera.h"
#include "platform/display/shapes.h"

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

    bool isCameraTracingOpened() const { return opened; }
    void setIsCameraTracingOpened(bool value) { opened = value; }  // for the next run
    bool toggleCameraTracing();                                    // during a run; answers the new state

    void startCameraTracing();
    void stopCameraTracing();

    platform::DisplayObject* focusObject() const { return camera.getFocusObject(); }
    void setCameraFocusObject(platform::DisplayObject* object);
    void setCameraFocusObject2(platform::DisplayObject* before, platform::DisplayObject* now);  // a marble has jumped
    void hideCameraTracing(platform::DisplayObject* object);                                    // it is taken away
    void changeCameraFocusObjectToNearby(platform::DisplayObject* object);  // gone: on to the nearest other one
    // Goes on to a marble that can be seen: always, or only when the present one can't. False when it did not.
    bool updateCameraFocusObject(bool force = false);

private:
    std::vector<parts::Base*> balls() const;
    void randomlySelectFocusObject();
    void show();
    void rest();  // nothing to follow
    void enterFrame();
    platform::Point offset() const;
    double cameraFaceToSpeed() const;
    double cameraFaceToSpeedMax() const;
    double ratio() const;  // of the way that the view makes up in a frame

    MachineManager& machine;
    lib::Camera camera;
    platform::Ref<platform::Rect> cameraTarget;  // the frame
    bool opened = false;
};

}  // namespace app
