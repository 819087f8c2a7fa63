/*
 * Turns the touches of one finger into named strokes and can draw a fading tail behind it. Touch
 * events collect points; when the finger lifts, or at each timer tick if timerFlag is set, the
 * points are judged, the result is appended to the list and the points are dropped. A stroke is
 * tested for turning first, and only then for its direction from first to last point. One finger
 * is held at a time, and others are ignored meanwhile.
 */
#include "lib/spare/gesture.h"

#include "lib/collections/helper.h"

namespace lib {

using platform::cross;
using platform::length;
using platform::Point;
using platform::TouchPhase;

namespace {

constexpr double angleDeviate = 15;  // degrees off an axis that still count as along it
constexpr double rollingAngle = 40;
constexpr double nearStart = 5;  // points that say nothing of the direction
constexpr int dotCount = 160;    // as many as a quick finger leaves in 300 ms
constexpr double dotRadius = 14;

constexpr const char* colorChange[] = {"#e49163", "#ffd400", "#feba43", "#92b95f", "#82ceeb",
                                       "#009edd", "#6579c4", "#ea5c78", "#db4529"};

// How far the stroke strays from the line between its ends, seen from its start, and to which side it mostly turns.
struct Turning {
    double angle = 0;
    bool isClockwise = false;
};
// Needs at least one point, which checkGesture sees to. A stroke that ends exactly on its start
// has no line to stray from, so its angle stays 0.
Turning checkRadiate(const std::vector<Point>& stroke) {
    const Point start = stroke.front(), whole = stroke.back() - start;
    Turning found;
    int balance = 0;
    for (std::size_t i = 1; i + 1 < stroke.size(); ++i) {
        const Point here = stroke[i] - start, next = stroke[i + 1] - start;
        if (length(here) <= nearStart || length(next) <= nearStart) continue;
        if (length(whole) > 0)
            found.angle = std::max(found.angle, angleAt(stroke.front(), stroke[i], stroke.back()));
        // Each pair of neighbouring points has one vote, whatever the size of its turn. With y
        // pointing down, a positive cross product is a clockwise turn on the screen.
        balance += cross(here, next) > 0 ? 1 : -1;
    }
    found.isClockwise = balance >= 0;
    return found;
}

}  // namespace

const char* nameOf(GestureTag tag) {
    static constexpr const char* names[] = {"left",    "right",     "up", "down", "leftUp", "leftDown",
                                            "rightUp", "rightDown", "CW", "CCW",  "stay"};
    // The tag is the index, so the names must stand in the order of the enum.
    return names[static_cast<int>(tag)];
}

std::optional<GestureTag> checkGesture(const std::vector<Point>& stroke) {
    if (stroke.size() < 2) return {};
    const Turning turning = checkRadiate(stroke);
    if (turning.angle > rollingAngle) return turning.isClockwise ? GestureTag::cwRolling : GestureTag::ccwRolling;

    const Point way = stroke.back() - stroke.front();
    // Without a way there is no direction to measure.
    if (way == Point{}) return GestureTag::stay;
    // Dropping the signs folds all four quadrants into 0 to 90 degrees; the signs choose the side
    // afterwards. A way of (100, -20) is about 11 degrees off and gives right, (100, -50) about 27
    // and gives rightUp.
    const double offHorizontal = pairkit::angle({std::abs(way.x), std::abs(way.y)});
    const bool isLeft = way.x < 0, isUp = way.y < 0;
    if (offHorizontal <= angleDeviate) return isLeft ? GestureTag::left : GestureTag::right;
    if (offHorizontal >= 90 - angleDeviate) return isUp ? GestureTag::up : GestureTag::down;
    if (isLeft) return isUp ? GestureTag::leftUp : GestureTag::leftDown;
    return isUp ? GestureTag::rightUp : GestureTag::rightDown;
}

Gesture::Gesture(const GestureOptions& options) : options(options) {
    platform::programEvents().listen<platform::TouchEvent>(this, [this](platform::TouchEvent& event) { touch(event); });
    // Lifted while this was paused, or after somebody else had taken it.
    platform::programEvents().listen<platform::FingerGoneEvent>(this, [this](platform::FingerGoneEvent& gone) {
        if (gone.id != finger) return;
        finger = platform::noTouch;
        points.clear();
    });
    if (options.timerFlag) timers.setInterval(500, [this] { classify(); });
    if (!options.openGestureTail) return;
    group = platform::stage()->add<platform::Group>();
    // All dots are made here, unseen, and used again in turn, so that drawing the tail creates
    // nothing.
    for (int i = 0; i < dotCount; ++i) group->add<platform::Circle>(dotRadius)->setAlpha(0);
}

Gesture::~Gesture() {
    // The listeners hold this, so they must not outlive it.
    platform::programEvents().unlistenAll(this);
    if (group) group->removeSelf();
    if (textGest) textGest->removeSelf();
}

void Gesture::setText(double x, double y) {
    if (!textGest) textGest = platform::stage()->add<platform::Text>("Gesture:", platform::TextOptions{.size = 72});
    textGest->setFillColor({1, 0, 0, 1});
    textGest->setPosition(x, y);
}

// A second finger would tear the stroke to and fro.
void Gesture::touch(const platform::TouchEvent& event) {
    if (isPaused) return;
    const Point at{event.x, event.y};
    if (event.phase == TouchPhase::began) {
        if (finger != platform::noTouch) return;
        finger = event.id;
        // With the timer, a lifted stroke waits in the points until the next tick; it must be
        // judged before the next line overwrites it.
        classify();  // the stroke before, where the timer has not come to it
        points = {at};
        if (group) startTail(at);
        return;
    }
    if (event.id != finger) return;
    if (event.phase == TouchPhase::moved) {
        points.push_back(at);
        if (group) drawBezierTail(at);
        if (options.sounds && !options.openGestureAudio.empty())
            options.sounds->playIfNotPlaying(options.openGestureAudio);
        return;
    }
    finger = platform::noTouch;
    // With timerFlag the points of a finished stroke are left for the next tick.
    if (event.phase == TouchPhase::cancelled) points.clear();
    else if (!options.timerFlag) classify();
}

void Gesture::classify() {
    const auto tag = checkGesture(points);
    // Fewer than two points give no tag and stay, so that a stroke in progress can go on from
    // them.
    if (!tag) return;
    if (textGest) textGest->setText(std::string("Gesture: ") + nameOf(*tag));
    // No point is judged twice. With the timer, one long stroke can therefore give several
    // results, one for each piece.
    points.clear();
    resultList.push_back(*tag);
}

// ---- Tail ----

void Gesture::startTail(Point at) {
    prevPos = currPos = at;
    group->toFront();
    for (int i = 0; i < group->numChildren(); ++i)
        static_cast<platform::Circle*>(group->child(i))
            ->setFillColor(platform::Color::fromHex(colorChange[randomBetween(0, static_cast<int>(std::size(colorChange)) - 1)]));
}

// The curve goes through the middles between the finger's places and bends at the places themselves.
void Gesture::drawBezierTail(Point to) {
    // currPos stays as it is here, so slow small moves add up until they exceed 4 on one axis.
    if (std::abs(to.x - currPos.x) <= 4 && std::abs(to.y - currPos.y) <= 4) return;
    const Point middle = (to + currPos) * 0.5;
    const double way = length(middle - prevPos);
    // One dot for about every 10 units: a way of 45 gives ceil(4.5) + 1 = 6.
    const int steps = way > 0 ? static_cast<int>(std::min(std::ceil(0.4 * way), std::ceil(way / 10))) + 1 : 10;
    // Starts at 1, since the place for t = 0 is where the piece before ended.
    for (int i = 1; i <= steps; ++i) {
        const double t = static_cast<double>(i) / steps;
        platform::DisplayObject* dot = group->child(jetIdx);
        jetIdx = (jetIdx + 1) % group->numChildren();
        // A reused dot may still be fading, and the old transition would go on changing it.
        transitions.cancel(dot);
        // A quadratic Bezier curve with currPos as its control point: at t = 0.5 the three points
        // weigh 0.25, 0.5 and 0.25.
        dot->setPosition(prevPos * ((1 - t) * (1 - t)) + currPos * (2 * (t - t * t)) + middle * (t * t));
        dot->setScale(1, 1);
        dot->setAlpha(0.8);
        using platform::Field;
        transitions.add(dot, {{Field::alpha, 0}, {Field::xScale, 0.1}, {Field::yScale, 0.1}}, {300});
    }
    // The next piece starts at this middle and bends at the place just reached, so the two join
    // without a corner.
    prevPos = middle;
    currPos = to;
}

}  // namespace lib
