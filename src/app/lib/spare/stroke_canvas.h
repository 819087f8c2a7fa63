#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "platform/display/display.h"
#include "platform/input/touch.h"

namespace app {

// Something of its owner's that a finger draws on with dots. How a dot looks is the owner's affair. (BaseCanvas is the one
// that brings brushes and a picture.)
class StrokeCanvas {
public:
    virtual platform::Group* group() const = 0;  // takes the touches
    virtual void onDrawEvent(double x, double y) = 0;  // a dot, content units
    virtual void invalidate() = 0;
    virtual double getBrushSize() const = 0;

    bool canDraw = true;                 // false: touches go to what lies beneath
    bool stopReceiveTouchEvent = false;  // another canvas of the screen is drawn on
    // All of a screen. While one is drawn on, the others rest, but for the one that is tied to it.
    std::vector<StrokeCanvas*>* canvasList = nullptr;
    StrokeCanvas* tiedCanvas = nullptr;

protected:
    ~StrokeCanvas() = default;
};

// Makes a stroke of a finger's way. Other fingers wait until that one is lifted.
class StrokeListener {
public:
    using Callback = std::function<void()>;
    StrokeListener(StrokeCanvas& canvas, Callback onMove, Callback onEnd);
    virtual ~StrokeListener();
    virtual bool touch(const platform::TouchEvent& event);

protected:
    virtual void draw(platform::Point to) = 0;     // the finger has moved
    virtual void startAt(platform::Point at) { lastP = at; }
    virtual void firstMove(platform::Point at) {}  // of a stroke, before it is drawn
    void dot(platform::Point at) { canvas.onDrawEvent(at.x, at.y); }

    StrokeCanvas& canvas;
    Callback onMove;
    std::optional<platform::Point> lastP;  // where the stroke ends now

private:
    void end();
    void letOthersRest(bool value);
    Callback onEnd;
    std::optional<platform::TouchId> finger;  // the one that draws
    bool isFocus = false;                      // it has moved
};

// Curves from middle to middle between the finger's points. Touches go on to what lies beneath.
class CurvedStroke : public StrokeListener {
public:
    using StrokeListener::StrokeListener;
    bool touch(const platform::TouchEvent& event) override { return StrokeListener::touch(event), false; }

    // From the stroke's end: in equal steps of the curve, the last one a little beyond its end; or as many as it needs to
    // look round.
    void quadraticBezier(platform::Point control, platform::Point end);
    void quadraticBezier1(platform::Point control, platform::Point end);
    platform::Point interpolation(platform::Point from, platform::Point to);  // straight, two fifths of the way
    int maxSteps = 30;

private:
    void draw(platform::Point to) override;
    void startAt(platform::Point at) override { lastP = currP = at; }
    platform::Point currP;  // the finger's last point that counted
};

// Straight runs of dots. With a small brush they trail behind the finger.
class TrailingStroke : public StrokeListener {
public:
    using StrokeListener::StrokeListener;
    void interpolation(platform::Point from, platform::Point to);

private:
    void draw(platform::Point to) override;
    void firstMove(platform::Point at) override { lastP = at; }
};

// For as long as the canvas's group is there; the canvas must last as long.
std::shared_ptr<CurvedStroke> addCanvasTouchListener(StrokeCanvas& canvas, std::function<void()> onMove = {},
                                                     std::function<void()> onEnd = {});
std::shared_ptr<TrailingStroke> addCanvasTouchListener2(StrokeCanvas& canvas, std::function<void()> onMove = {},
                                                        std::function<void()> onEnd = {});

}  // namespace app
