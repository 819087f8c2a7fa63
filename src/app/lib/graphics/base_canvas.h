#pragma once

#include <optional>
#include <vector>

#include "app/lib/graphics/brushes/base_brush.h"
#include "platform/input/touch.h"

namespace app {

// Takes a finger's way and stamps a brush along it. The way is smoothed: curves run through the middles between the
// finger's points, so a stroke has no corners and ends half a step behind the finger. What is painted stays in a
// texture.
//
// A kind of canvas says what shows that texture (the constructor) and what a stamp means (the hooks).
class BaseCanvas : public platform::Group {
public:
    // With a brush it takes touches at once, else from the first setBrush() on.
    BaseCanvas(double width, double height, std::optional<BaseBrush> brush = {});

    BaseBrush brush;
    BrushMode mode = BrushMode::draw;
    void setBrush(const BaseBrush& value);
    virtual void setMode(BrushMode value);
    virtual void setDrawable(bool value) { drawable = value; }

    virtual bool touch(platform::TouchEvent& event);  // answers whether the stroke takes it
    virtual void clearData();                         // forgets the stroke, not what it has painted
    virtual void clear();

    // What was painted last: whoever saves the picture asks, and says when it has.
    bool isDirty() const { return dirty; }
    void setDirty(bool value) { dirty = value; }

    // ---- Painting. Points are content coordinates ----

    using Points = std::vector<platform::Point>;

    // Paints an object with its 0, 0 at the point, and takes it over.
    virtual void paint(platform::DisplayObject* object, double x, double y);
    virtual void draw(double x, double y) { onDraw(x, y); }
    virtual void invalidate();
    virtual void addPoint(double x, double y) { points.push_back({x, y}); }
    virtual void drawPoints();  // stamps what the points give, as far as it is known

    // Into the group, if there is one, else into the picture. A list that needs several meshes answers the last.
    platform::Ref<platform::Mesh> drawMeshPointsDirectly(const Points& samples, const BaseBrush& with,
                                                         platform::Group* group = nullptr);
    platform::Ref<platform::Mesh> drawPointsDirectly(const Points& points, const BaseBrush& with,
                                                     platform::Group* group = nullptr);
    void drawMeshElement(double x, double y);  // one stamp
    // A line with soft edges, going on where the last one of the stroke ended.
    void drawMeshLines(const Points& points);
    static platform::Ref<platform::Mesh> cloneMesh(const platform::Mesh& mesh, const BaseBrush& with);

    void drawArrow(double x, double y);  // where the stroke is heading, for whoever looks for a fault
    void drawDebugDot(double x, double y);

protected:
    // What is painted into, and what shows it: 0, 0 of both is the middle.
    struct Surface {
        platform::Ref<platform::Shape> view;
        platform::Ref<platform::Canvas> texture;
    };
    BaseCanvas(Surface surface, std::optional<BaseBrush> brush);
    static Surface imageOf(platform::Ref<platform::Canvas> texture);

    virtual void onDraw(double x, double y) {}         // a stamp of a stroke was made
    virtual void onDrawRelease(double x, double y) {}  // the finger is gone

    virtual void drawMeshPoints(const Points& samples);
    void paintStamps(const Points& samples);
    void listenToTouches();
    void forgetStroke();
    void letGo();  // of the finger
    void endStroke(platform::Point at);

    // Samples along a curve, none closer to the one before than the brush's stamps are. `last` is the sample before
    // them. False, and nothing done, with fewer than three points.
    bool calculateSmoothLinePointsDirectly(const Points& points, const BaseBrush& with, Points& samples,
                                           std::optional<platform::Point>& last) const;

    platform::Ref<platform::Shape> view;
    platform::Ref<platform::Canvas> texture;

    Points points;                         // of the finger, not smoothed yet
    Points smoothPoints;                   // not stamped yet
    std::optional<platform::Point> lastP;  // the last sample of this stroke
    bool noTracking = true;                // nothing of this stroke was stamped yet
    bool isFocused = false;
    bool drawable = true;
    platform::TouchId finger = platform::noTouch;  // the last one

private:
    struct Edge {  // of a line: its corners and those of the soft rim around it
        platform::Point left, right, rimLeft, rimRight;
    };
    std::optional<Edge> connectingLine;
    bool dirty = false;
};

}  // namespace app
