#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/devscenes/base.h"
#include "app/devscenes/trail_ribbon.h"
#include "lib/graphics/trail_renderer.h"
#include "platform/input/touch.h"

namespace app {

// A ball for each colour of trail. They are dragged together, to see all trails side by side.
class TestTracer : public TestBase {
public:
    TestTracer() : TestBase("TestTracer") {}
    void clearSelf() override;
    void clearTrail();  // what was drawn by the tools below; the balls' trails stay

    // A yellow ball with the first try at a ribbon behind it.
    void createDraggableBall();
    // Ways of drawing one along these points.
    void pointsToMesh(const std::vector<platform::Point>& points);
    void pointsToMesh2(const std::vector<platform::Point>& points);
    void pointsToMesh3(const std::vector<platform::Point>& points);
    void pointsToMesh5(const std::vector<platform::Point>& points);
    void drawTrack();        // wide, along the points where the finger was
    void debugDrawPoints();  // numbers them
    void testMeshColor();    // four triangles that fade to the right

    // How the direction of a way changes, told by numbers: 1 = straight on, -1 = back. For an object that listens with
    // this touch, the line stretches from where the finger came down.
    bool touch(platform::TouchEvent& event);
    void drawDebugDot(double x, double y) { vectorDisplay(x, y); }
    void vectorDisplay(double x, double y);
    void vectorDisplay2(double x, double y);

    RibbonPath path;

private:
    void init() override;
    void createDraggableBalls();
    void enterFrame(double time);
    void pointsToMesh4();
    void drawRibbon(const std::vector<platform::Point>& points, const RibbonStyle& style);
    platform::Ref<platform::Line> drawStep(platform::Point to);
    std::optional<double> turnTo(platform::Point step) const;  // nothing before the second step

    platform::Ref<platform::Group> drawGroup;
    platform::Ref<platform::Circle> ball;
    std::vector<std::unique_ptr<lib::TrailRenderer>> trails;
    std::optional<platform::Point> previous, previousStep;
    platform::Ref<platform::Line> prevLine;
    platform::Ref<platform::Text> prevText;
    bool isFocused = false;
};

}  // namespace app
