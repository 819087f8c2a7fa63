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
    if (!points->empty()) made->prevPathPosition = points->front();
    LHPathNode* node = made.get();
    programEvents().listen<platform::FrameEvent>(node,
                                                 [node](platform::FrameEvent& event) { node->enterFrame(event); });
    return made;
}

LHPathNode::~LHPathNode() { removeSelf(); }

void LHPathNode::removeSelf() {
    programEvents().unlisten<platform::FrameEvent>(this);
    targetSprite = {};
    pathPoints.clear();
}

void LHPathNode::restart() {
    currentPoint = 1;
    elapsed = 0;
}

void LHPathNode::setSpeed(double seconds) {
    speed = seconds;
    interval = pathPoints.size() > 1 ? speed / static_cast<double>(pathPoints.size() - 1) : 0;
}

void LHPathNode::setStartAtEndPoint(int value) {
    if (value == startAtEndPoint) return;
    startAtEndPoint = value;
    if (value == 1) pathPoints = inversePoints(std::move(pathPoints));
}

void LHPathNode::setMoveUsingDelta(bool value) {
    moveWithDelta = value;
    if (!value && targetSprite && !pathPoints.empty()) targetSprite->setPosition(pathPoints.front());
}

std::vector<Point> LHPathNode::inversePoints(std::vector<Point> points) {
    std::reverse(points.begin(), points.end());
    return points;
}

double LHPathNode::rotationDegreeFromPoint(Point to, Point from) {
    const Point step = to - from;
    if (!(step == Point())) lastDirection = std::atan2(-step.x, step.y) * lib::pairkit::degreesPerRadian;
    return lastDirection;
}

template <class Notification>
void LHPathNode::tell() {
    const Ref<DisplayObject> object = targetSprite.get();
    if (!object) return;
    Notification notification{object};
    programEvents().dispatchToAll(notification);
    object->dispatchToAll(notification);
}

void LHPathNode::enterFrame(const platform::FrameEvent& event) {
    const Ref<LHPathNode> kept(this);  // listeners may end the movement
    const double now = event.time / 1000;
    if (time < 0) time = now;
    const Ref<DisplayObject> sprite = targetSprite.get();
    const int count = static_cast<int>(pathPoints.size());
    if (!sprite || paused || count == 0) {
        time = now;
        return;
    }
    auto point = [this](int number) { return pathPoints[static_cast<std::size_t>(number - 1)]; };
    currentPoint = std::clamp(currentPoint, 1, count);
    const Point current = point(currentPoint);
    Point next = current;
    double direction = initialAngle - 90;
    if (currentPoint > 1) direction = rotationDegreeFromPoint(current, point(currentPoint - 1));
    const bool isAtEnd = currentPoint == count;
    if (!isAtEnd) {
        next = point(currentPoint + 1);
        direction = rotationDegreeFromPoint(next, current);
    } else if (isCyclic) {
        if (!restartOtherEnd) pathPoints = inversePoints(std::move(pathPoints));
        sprite->scale(flipX ? -1 : 1, flipY ? -1 : 1);
        currentPoint = 0;
    }
    if (axisOrientation == 1) direction += 90;
    if (direction > 360) direction -= 360;

    const double part = interval > 0 ? std::min(1.0, elapsed / interval) : 1;
    const Point position = current + (next - current) * part;
    sprite->setPosition(moveWithDelta ? sprite->position() + position - prevPathPosition : position);
    prevPathPosition = position;
    if (axisOrientation != 0) sprite->setRotation(direction);

    if (lib::pairkit::dist(position, next) < 0.001 && currentPoint + 1 <= count) {
        elapsed = 0;
        ++currentPoint;
        tell<LHPathMovementHasChangedPointNotification>();
    }
    elapsed += now - time;
    time = now;
    if (!isAtEnd) return;
    tell<LHPathMovementHasEndedNotification>();
    if (!isCyclic) paused = true;
}

}  // namespace levels
