#pragma once

#include <functional>
#include <map>
#include <string>

#include "platform/display/display.h"

namespace lib {

// Keeps an object at a chosen point of the screen by moving groups, the layers, a little every frame.
class Camera {
public:
    explicit Camera(platform::Group* view);
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;
    ~Camera();

    struct LayerOptions {
        double moveRatioX = 1;  // how much of the camera's move the layer makes; both 0 = it never moves nor scales
        double moveRatioY = 1;
        double scaleRatio = 1;
        bool lockX = false, lockY = false, lockScale = false;
    };
    void addLayer(const std::string& name, platform::Group* group, LayerOptions options);
    void addLayer(const std::string& name, platform::Group* group) { addLayer(name, group, {}); }
    platform::Group* getLayer(const std::string& name) const;  // nullptr when there is none
    platform::Group* getView() const { return view.get(); }

    void setPosition(double x, double y) { position = {x, y}; }  // where the focus is to appear, in content units
    void translatePosition(double dx, double dy) { position = position + platform::Point{dx, dy}; }

    platform::DisplayObject* getFocusObject() const { return focus.get(); }
    void setFocusNow(platform::DisplayObject* object) { focus = object; }
    // Takes the object at once when there is no focus yet, and calls back; else glides over.
    void setFocus(platform::DisplayObject* object, double ratio = 0.08,
                  const std::function<void()>& callback = nullptr);
    // The focus, and the part of the remaining way that is covered in a frame (1 = all).
    void faceTo(platform::DisplayObject* object, double ratio);

    bool canTrack = false;  // layers move only while this is true

    void startUpdate();  // follows from now on, every frame
    void stopUpdate();
    bool isTracking() const { return tracking; }
    void enterFrame();   // one step: preUpdate, update, lateUpdate
    void update();

    platform::Point standardOffset() const;  // from the focus to the position
    void viewTracking(double dx, double dy, double scale = 1);  // moves every layer now

    // The owner may put its own functions here.
    std::function<platform::Point()> calculateOffset;  // standardOffset()
    std::function<bool()> checkCanTrack;               // true = stand still this frame
    std::function<void()> onFaceToStart, onFaceToComplete, preUpdate, lateUpdate;

private:
    struct Layer {
        platform::Weak<platform::Group> group;
        LayerOptions options;
        platform::Weak<platform::Group> coordinate;  // the group in whose units it moves
    };
    static void layerMove(const Layer& layer, double dx, double dy);
    static void layerScale(const Layer& layer, double ratio);

    platform::Ref<platform::Group> view;
    std::map<std::string, Layer> layers;
    platform::Point position;
    platform::Weak<platform::DisplayObject> focus;
    double faceToSpeedRatio = 1;
    bool tracking = false;
};

}  // namespace lib
