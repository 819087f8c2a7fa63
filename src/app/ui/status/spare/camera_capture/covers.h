#pragma once

#include <string>

#include "platform/display/shapes.h"
#include "platform/input/touch.h"

// Framing a picture: a dark veil with a window in the middle of the screen, under which the picture is moved.
namespace app::capture {

class FingerTransform;

class Cover : public platform::Group {
public:
    // The picture lies in the group twice: the first copy is seen in the window, the second one through the veil.
    // "circle" and "rect" are windows; anything else shows the whole picture.
    Cover(const std::string& type, platform::Ref<platform::Group> picture);

    void enablePinchZoom();
    void disablePinchZoom();
    void enableMaskTransform();  // handles at the window's edges
    platform::Bounds getCaptureBounds() const { return region->contentBounds(); }
    void showWindow(bool value);  // with the veil and the handles; off: only the second copy is seen
    void addMaskToPicture(platform::DisplayObject* picture) const;  // gives it the window's shape
    bool hasMask() const { return mask != nullptr; }

private:
    friend class FingerTransform;
    void maskTransformUpate(double xFactor, double yFactor);
    void keepInMiddle();  // every frame: wherever the picture is, the window stays

    platform::Ref<platform::Group> pictureGroup, handles;
    platform::Ref<platform::DisplayObject> front;
    platform::Ref<platform::Rect> black, region, agent;
    platform::Ref<platform::Texture> mask;
    double factor = 1;                   // of the mask's picture
    platform::Point maskScale{1, 1};     // at picture zoom 1
    bool isRound = false;
};

// Four handles that make the window wider or higher.
class FingerTransform : public platform::Group {
public:
    explicit FingerTransform(Cover& cover);
    void updateAnchorPosition();

private:
    bool touch(int anchor, platform::TouchEvent& event);
    Cover& cover;
    platform::Ref<platform::Rect> anchors[4];  // up, down, left, right
    platform::Point start[4];  // of the finger on it
};

// One finger moves the object, two zoom it as well. They may land anywhere on the screen.
platform::Ref<platform::Rect> addMultiTouch(platform::DisplayObject* object);

}  // namespace app::capture
