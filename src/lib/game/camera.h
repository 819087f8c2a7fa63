#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "lib/ui/handlers.h"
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
        platform::Group* coordinate = nullptr;  // in whose units it moves; none = its parent
    };
    void addLayer(const std::string& name, platform::Group* group, LayerOptions options);
    void addLayer(const std::string& name, platform::Group* group) { addLayer(name, group, {}); }
    void rmoveLayer(const std::string& name) { layers.erase(name); }  // the group itself stays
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

    // Zooms all layers, each by its scale ratio, until the main one has this scale; a frame covers `speedRatio` of what
    // is missing. The anchor, in content units, keeps its place; without one each layer's own origin does. A new zoom
    // takes the place of the one under way. False when there is no such layer.
    bool scale(const std::string& mainLayerName, double scale, std::optional<platform::Point> anchor = {},
               double speedRatio = 0.08, std::function<void()> onComplete = nullptr);
    bool isScaling() const { return zoom.has_value(); }

    // Between content coordinates and those of a layer; without a name, those of the view.
    platform::Point screen2World(double x, double y, const std::string& layerName = "") const;
    platform::Point world2Screen(double x, double y, const std::string& layerName = "") const;

    // Shift the view to the left or right edge of the boundary, and the layers the other way.
    void setBoundary(const platform::Bounds& value) { boundary = value; }
    void moveToxMin(double x) { moveAside(x, 1); }
    void moveToxMax(double x) { moveAside(x, -1); }

    // Ends it all: the view goes, too, with everything in it.
    void removeSelf();
    Handlers<> onRemoveSelf;  // just before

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
    struct Zoom {
        std::string mainLayerName;
        double scale;
        std::optional<platform::Point> anchor;
        double speedRatio;
        std::function<void()> onComplete;
    };
    void scaleCall();
    void moveAside(double x, int direction);
    platform::Group* space(const std::string& layerName) const;

    platform::Ref<platform::Group> view;
    std::map<std::string, Layer> layers;
    platform::Point position;
    platform::Weak<platform::DisplayObject> focus;
    double faceToSpeedRatio = 1;
    bool tracking = false;
    std::optional<Zoom> zoom;
    std::optional<platform::Bounds> boundary;
};

}  // namespace lib
