/*
 * Moves an object along a list of points, with the same time for each leg however long it is. On
 * each frame, enterFrame spends the time passed on as many legs as it covers, moveTarget puts the
 * object where place finds it between two points, and endPass either starts the next round or
 * pauses. Listeners are told at each point and at the end of a pass, and may change or end the
 * movement there. The points have to be in place before setSpeed, which derives the time of a leg
 * from their number.
 */
#include "levels/movement/lh_path_node.h"

#include "lib/polygon/pairkit.h"
#include "platform/program/log.h"

namespace levels {

using platform::DisplayObject;
using platform::Point;
using platform::programEvents;
using platform::Ref;

Ref<LHPathNode> LHPathNode::initWithPoints(const std::vector<Point>* points, DisplayObject* sprite) {
    if (!points || !sprite) {
        platform::log("Invalid LHPathNode initialization!");
        return nullptr;
    }
    Ref<LHPathNode> made = platform::make<LHPathNode>();
    made->targetSprite = sprite;
    made->pathPoints = *points;
    made->initialAngle = sprite->rotation();
    // An empty path is accepted: isMoving stays false for it, so nothing is ever placed.
    if (!points->empty()) made->prevPathPosition = points->front();
    LHPathNode* node = made.get();
    programEvents().listen<platform::FrameEvent>(node,
                                                 [node](platform::FrameEvent& event) { node->enterFrame(event); });
    return made;
}

LHPathNode::~LHPathNode() { removeSelf(); }

void LHPathNode::removeSelf() {
    programEvents().unlisten<platform::FrameEvent>(this);
    // Without a target and points isMoving is false, which also ends an enterFrame that is under
    // way when a listener calls this.
    targetSprite = {};
    pathPoints.clear();
}

// Neither lifts a pause nor moves the object; that waits for the next frame.
void LHPathNode::restart() {
    currentPoint = 1;
    elapsed = 0;
}

void LHPathNode::setSpeed(double seconds) {
    speed = seconds;
    // Five points have four legs, so 2 seconds give 0.5 for each. A single point has no leg and
    // gets 0.
    interval = pathPoints.size() > 1 ? speed / static_cast<double>(pathPoints.size() - 1) : 0;
}

void LHPathNode::setStartAtEndPoint(int value) {
    // Setting 1 twice in a row must not turn the path back again.
    if (value == startAtEndPoint) return;
    startAtEndPoint = value;
    if (value != 1 || pathPoints.empty()) return;
    pathPoints = inversePoints(std::move(pathPoints));
    // Taken anew from the turned path, or a target that moves by delta would jump by the
    // difference.
    prevPathPosition = place();
}

void LHPathNode::setMoveUsingDelta(bool value) {
    moveWithDelta = value;
    // Without delta the object stands on the path, so it is put on the first point at once.
    if (!value && targetSprite && !pathPoints.empty()) targetSprite->setPosition(pathPoints.front());
}

void LHPathNode::translate(double dx, double dy) {
    for (Point& each : pathPoints) each = each + Point{dx, dy};
    // Moves along with the points, so that the shift does not count as progress in delta mode.
    prevPathPosition = prevPathPosition + Point{dx, dy};
}

std::vector<Point> LHPathNode::inversePoints(std::vector<Point> points) {
    std::reverse(points.begin(), points.end());
    return points;
}

double LHPathNode::rotationDegreeFromPoint(Point to, Point from) {
    const Point step = to - from;
    // A step straight down gives 0, one to the left 90 and one to the right -90.
    if (!(step == Point())) lastDirection = std::atan2(-step.x, step.y) * lib::pairkit::degreesPerRadian;
    return lastDirection;
}

template <class Notification>
void LHPathNode::tell() {
    // Keeps the object alive through both rounds of listeners, even if the first removes it.
    const Ref<DisplayObject> object = targetSprite.get();
    if (!object) return;
    Notification notification{object};
    programEvents().dispatchToAll(notification);
    object->dispatchToAll(notification);
}

// ---- Moving ----

Point LHPathNode::point(int number) const {
    // The path must not be empty, as clamp needs a range of at least 1 to 1.
    return pathPoints[static_cast<std::size_t>(std::clamp(number, 1, numPoints()) - 1)];
}

Point LHPathNode::place() const {
    const Point from = point(currentPoint), to = point(currentPoint + 1);
    // With 0.2 of 0.5 seconds gone between x = 0 and x = 100, this gives 40. The limit of 1
    // matters when a shorter interval is set in the middle of a leg.
    return from + (to - from) * (interval > 0 ? std::min(1.0, elapsed / interval) : 0);
}

double LHPathNode::direction() {
    const int from = std::min(currentPoint, numPoints() - 1);  // at the end it looks as it came
    // A path of one point has no direction. The 90 taken off here comes back for the x axis, which
    // leaves the object at its initial angle.
    double degrees = from > 0 ? rotationDegreeFromPoint(point(from + 1), point(from)) : initialAngle - 90;
    if (axisOrientation == 1) degrees += 90;
    return degrees > 360 ? degrees - 360 : degrees;
}

void LHPathNode::moveTarget() {
    const Ref<DisplayObject> sprite = targetSprite.get();
    const Point now = place();
    // In delta mode only the progress since the last placing is added, so moves made by others are
    // kept.
    sprite->setPosition(moveWithDelta ? sprite->position() + now - prevPathPosition : now);
    prevPathPosition = now;
    if (axisOrientation != 0) sprite->setRotation(direction());
}

void LHPathNode::enterFrame(const platform::FrameEvent& event) {
    const Ref<LHPathNode> kept(this);  // listeners may end the movement
    const double now = event.time / 1000;
    double rest = time < 0 ? 0 : now - time;  // of the tick: it goes into as many pieces as it takes
    time = now;
    // With 0.1 seconds a leg, a tick of 0.25 passes two points and leaves 0.05 in elapsed. The
    // count bounds the work after a very long tick; what is left of it then is dropped.
    for (int most = numPoints() + 1; isMoving() && most > 0; --most) {  // once along the whole path, and on
        if (currentPoint >= numPoints()) {
            endPass();
        } else if (elapsed + rest < interval) {
            elapsed += rest;
            break;
        } else {
            rest = std::max(0.0, elapsed + rest - interval);
            elapsed = 0;
            ++currentPoint;
            moveTarget();
            tell<LHPathMovementHasChangedPointNotification>();
        }
        const bool isAtEnd = !isCyclic && currentPoint >= numPoints();  // it is seen there before that is told
        if (interval <= 0 || isAtEnd) break;
    }
    if (isMoving()) moveTarget();
}

void LHPathNode::endPass() {
    if (isCyclic) {
        // Turned round, the path leads back from where the object is. With restartOtherEnd the
        // order stays, so the object starts again from the first point.
        if (!restartOtherEnd) pathPoints = inversePoints(std::move(pathPoints));
        targetSprite->scale(flipX ? -1 : 1, flipY ? -1 : 1);
        currentPoint = 1;
        tell<LHPathMovementHasChangedPointNotification>();
    } else {
        paused = true;  // a listener may send it on its way again
    }
    tell<LHPathMovementHasEndedNotification>();
}

}  // namespace levels
