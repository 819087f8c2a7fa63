/*
 * Draws strokes with simulated fingers and checks which name Gesture gives them. Stroke feeds it a
 * list of points with a tick after each, and the results gather in a list that the tests clear
 * between strokes. Apart from the shapes, the tests cover touches that must leave no trace: taps,
 * second fingers, cancelled strokes and ones that end during a pause.
 */
#include "../graphics/picture_test.h"
#include "lib/spare/gesture.h"
#include "platform/drawing/renderer.h"
#include "support/finger.h"
#include "support/folders.h"

using namespace lib;
using platform::Point;

namespace {

struct Stroke : PictureTest {
    Finger finger{1}, second{2};
    void draw(const std::vector<Point>& points) {
        finger.down(points.front().x, points.front().y);
        // The first point is visited twice, by down() and by a move of no length, which must not
        // affect the name.
        for (Point p : points) {
            finger.to(p.x, p.y);
            ticks(1);
        }
        finger.up();
    }
    // 21 points on a circle of 200 around 500, 400, with angles in degrees. As y grows downwards,
    // rising angles run clockwise.
    static std::vector<Point> arc(double from, double to) {
        std::vector<Point> points;
        for (int i = 0; i <= 20; ++i)
            points.push_back(Point{500, 400} + platform::unitVector(from + (to - from) * i / 20) * 200);
        return points;
    }
};

}  // namespace

TEST_F(Stroke, isNamedByItsWay) {
    Gesture gesture({.openGestureTail = true});
    // A slope of 20 in 100 is still "right", while 90 in 100 is already diagonal. Going out 50 and
    // back is "stay".
    const std::vector<std::pair<std::vector<Point>, std::string>> cases{
        {{{100, 300}, {200, 300}}, "right"},
        {{{100, 300}, {200, 280}}, "right"},
        {{{100, 300}, {100, 200}}, "up"},
        {{{100, 300}, {200, 200}}, "rightUp"},
        {{{200, 200}, {100, 290}}, "leftDown"},
        {arc(180, 360), "CW"},  // from the left over the top
        {arc(0, -180), "CCW"},
        {{{100, 100}, {150, 100}, {100, 100}}, "stay"},
    };
    for (const auto& [points, name] : cases) {
        gesture.clearResultList();
        draw(points);
        ASSERT_EQ(gesture.gestureResult().size(), 1u) << name;
        EXPECT_EQ(nameOf(gesture.gestureResult().front()), name);
    }
    draw(arc(90, 330));
    // Draws a frame with the tail in it, so that the picture has something to show. It is saved to
    // be looked at and not compared.
    platform::loop().draw();
    platform::renderer().savePicture(std::string(buildFolder) + "/gesture_tail.png");

    // A tap says nothing, and is no part of the next stroke.
    gesture.clearResultList();
    finger.down(900, 900);
    finger.up();
    EXPECT_TRUE(gesture.gestureResult().empty());
    finger.down(100, 300);
    second.down(800, 800);
    // Much longer than the first finger's way and in the other direction. Still the stroke belongs
    // to the finger that came first.
    second.by(-300, 0);
    finger.by(50, 0);
    finger.up();
    ASSERT_EQ(gesture.gestureResult().size(), 1u);
    EXPECT_EQ(gesture.gestureResult().front(), GestureTag::right);

    // Nor is one that was given up, or ended unheard.
    gesture.clearResultList();
    finger.down(100, 300);
    finger.by(80, 0);
    finger.cancel();
    finger.down(100, 300);
    gesture.pause();
    // The pause hides this release. The stroke must not live on after resume() and mix with the
    // next one.
    finger.up();
    gesture.resume();
    second.down(100, 300);
    second.by(0, 80);
    second.up();
    ASSERT_EQ(gesture.gestureResult().size(), 1u);
    EXPECT_EQ(gesture.gestureResult().front(), GestureTag::down);
}

TEST_F(Stroke, isToldByTheTimer) {
    Gesture gesture({.timerFlag = true});
    draw({{100, 300}, {200, 300}});
    EXPECT_TRUE(gesture.gestureResult().empty());
    draw({{100, 300}, {100, 200}});  // the timer has not come to the first one yet
    ticks(40);
    // Strokes wait for the timer in a queue: both arrive, in the order they were drawn.
    EXPECT_EQ(gesture.gestureResult(), (std::vector{GestureTag::right, GestureTag::up}));
}
