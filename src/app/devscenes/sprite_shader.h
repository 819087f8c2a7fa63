#pragma once

#include <optional>
#include <vector>

#include "app/devscenes/base.h"
#include "app/model/sound_manager.h"
#include "lib/ui/component/pinch_zoom_rotate.h"
#include "platform/display/shapes.h"

namespace app {

// A tall bar that breaks, to try two effects in a row on; it can be dragged about. The home screen opens it in test mode.
// What else can be tried here is called by whoever wants to see it.
class TestSpriteShader : public TestBase {
public:
    TestSpriteShader() : TestBase("TestSpriteShader") {}

    void testShader();
    void testFlags();      // a marble that shows the next flag at every touch
    void testGrid();       // paper that is panned and zoomed
    void testGrid2();      // the same with an older grid
    void testCapsule2D();  // dots round two half discs
    void testSnailCam();   // dots along the edge of a snail cam
    platform::Ref<platform::Circle> debugDrawPoint(double radius, double x, double y);

    // Draws every marble of the second sheet, takes the colour in its middle for its trail, and writes the file from which
    // the game reads them. `done` tells whether it was written.
    void genTailColors(std::function<void(bool isWritten)> done);

private:
    void init() override;
    void addDotLater(int number, platform::Point at, platform::Color color);  // one every 100 ms
    platform::Effect& addPaper(const char* grid, platform::Color color);
    // A group with a dot, so many screens large, that fingers on the paper pan and zoom. The paper's effect follows.
    using Follow = std::function<void(platform::Effect& effect, const platform::Group& world)>;
    platform::Group* addWorld(double screens, lib::ScaleRange scales, Follow follow);
    void addDot(platform::Group* world, platform::Point at);
    void keepOverScreen(platform::Group* paper, const platform::DisplayObject* bounds);
    void fitToScreen(platform::Group* paper, const platform::DisplayObject* bounds);

    SoundManager sndMgr;
    platform::Ref<platform::Rect> paper;
};

}  // namespace app
