#pragma once

#include <optional>

#include "app/lib/graphics/spare/brush.h"
#include "platform/input/touch.h"

namespace app {

// What canvases tell of a stroke.
struct DrawBegan {};
struct DrawMoved {
    double dx, dy;  // of the finger
};
struct DrawReleased {};

// The simplest canvas: soft discs along curves through the finger's way, one by one. See BaseCanvas for all others.
class Canvas : public platform::Group {
public:
    // With a brush it takes touches at once, else from the first setBrush() on.
    Canvas(double width, double height, std::optional<Brush> brush = {});

    Brush brush;
    void setBrush(const Brush& value);
    void setDrawable(bool value) { drawable = value; }
    bool touch(platform::TouchEvent& event);

    // Points are content coordinates.
    void paint(platform::DisplayObject* object, double x, double y);
    void draw(double x, double y);
    void invalidate();
    void clear();
    // From the end of the last curve, pulled towards the control point.
    void quadraticBezier(platform::Point control, platform::Point end);

protected:
    virtual void onDraw(double x, double y) {}
    virtual void onDrawRelease(double x, double y) {}

private:
    platform::Ref<platform::Rect> view;
    platform::Ref<platform::Canvas> texture;
    platform::Point currP, lastP, before;
    bool isStroke = false, isFocused = false, drawable = true;
    int maxSteps = 30;  // samples of a curve
};

}  // namespace app
