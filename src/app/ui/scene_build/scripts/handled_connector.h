#pragma once

#include <vector>

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// A connector with two to four points that the player drags one by one: ropes, springs, switches, teleporters. The rope
// tool has a handle for each.
//
// Every point that holds sticks to the topmost part under it and goes where that part goes. The part's own origin stands
// in the middle of its points, and the part is never turned or scaled.
class HandledConnector : public Base {
public:
    using Points = std::vector<platform::Point>;

    const std::vector<platform::DisplayObject*>& handles() const { return points; }  // A, B, C, D
    double initLength = 0;  // the tool keeps the points so far apart, on the screen

    void placeHandles(const Points& onScreen);
    bool isEditedByPieces() const override { return true; }
    void updateEditViewByTransform(double sx, double sy, double dx, double dy) override;
    void updateEditView(double sx, double sy, double dx, double dy) override {
        updateEditViewByTransform(sx, sy, dx, dy);
    }

    PinResult checkPin(IPartList& owner) override;
    void onMoved(const MoveEvent& event) override;
    platform::Point getPinedPoint(const Base* part) const override;
    void cleanPinedDict(Base* part) override;
    void disablePinedPoint(Base* part) override;

    void onSelected() override {}
    void stop(bool noDetector = false) override;

protected:
    // For initialize(): which objects of the level file are the points. They must be siblings. The first `numHolding` of
    // them hold parts, the others only shape the way.
    void useHandles(const std::vector<const char*>& names, std::size_t numHolding);
    virtual void onHandlesMoved() = 0;  // what connects them must be drawn anew
    Points handlePositions() const;     // in the part's coordinates; during a run in those of the bodies
    void setHandlePositions(const Points& positions);

    Base* holder(std::size_t handle) const { return held[handle].get(); }  // the part under it
    // In a run: the topmost body under the point takes it along; without one it stands still. Answers that body.
    platform::DisplayObject* stickToHit(IMachine& machine, platform::DisplayObject* handle);

private:
    void centredOn(const Base* part, platform::DisplayObject* handle);

    std::vector<platform::DisplayObject*> points;
    std::vector<platform::Weak<Base>> held;  // by the points that hold
};

// Positions as records tell them, [[x, y], ...]. What a record lacks stands where `otherwise` says.
HandledConnector::Points pointsOfRecord(const platform::Json& list, HandledConnector::Points otherwise);
platform::Json recordOfPoints(const HandledConnector::Points& points);

}  // namespace app::parts
