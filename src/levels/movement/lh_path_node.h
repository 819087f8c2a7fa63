#pragma once

#include <vector>

#include "platform/display/display.h"
#include "platform/program/events.h"

namespace levels {

// Both are told to the whole program first, then to the object that moves.
struct LHPathMovementHasChangedPointNotification {
    platform::DisplayObject* object;
};
struct LHPathMovementHasEndedNotification {
    platform::DisplayObject* object;
};

// Moves an object along points. Their numbers count from 1.
class LHPathNode : public platform::Object {
public:
    // It runs at once.
    static platform::Ref<LHPathNode> initWithPoints(const std::vector<platform::Point>* points,
                                                    platform::DisplayObject* sprite);
    ~LHPathNode() override;

    void removeSelf();
    void restart();
    void setSpeed(double seconds);  // for the whole path
    void setStartAtEndPoint(int value);  // 1 turns the path round; going back to 0 does not
    void setMoveUsingDelta(bool value);
    void translate(double dx, double dy);  // the path; whoever moves it also moves what runs along it
    static std::vector<platform::Point> inversePoints(std::vector<platform::Point> points);
    // 0 = up to down; clockwise. A step that leads nowhere keeps the last direction.
    double rotationDegreeFromPoint(platform::Point to, platform::Point from);
    void enterFrame(const platform::FrameEvent& event);

    platform::Weak<platform::DisplayObject> targetSprite;
    std::vector<platform::Point> pathPoints;
    int currentPoint = 1;  // the last one reached
    double elapsed = 0;    // seconds since then
    double speed = 0.2, interval = 0.01;  // from each point to the next; 0 = one point a tick
    bool paused = false;
    int startAtEndPoint = 0;
    bool isCyclic = false, restartOtherEnd = false;
    int axisOrientation = 0;  // 0 = no turning, 1 = the x axis looks along the path, 2 = the y axis
    bool flipX = false, flipY = false;
    bool moveWithDelta = false;  // keeps its distance from the path
    double initialAngle = 0;
    platform::Point prevPathPosition;
    double time = -1;  // of the last frame, in seconds; -1 before the first

private:
    template <class Notification>
    void tell();
    bool isMoving() const { return targetSprite && !paused && !pathPoints.empty(); }
    int numPoints() const { return static_cast<int>(pathPoints.size()); }
    platform::Point point(int number) const;  // the nearest there is
    platform::Point place() const;            // on the path, now
    double direction();
    void moveTarget();
    void endPass();
    double lastDirection = 0;
};

}  // namespace levels
