#include "app/ui/scene_build/scripts/handled_connector.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "app/ui/scene_build/scripts/pin_search.h"
#include "lib/math/mathlib.h"

namespace app::parts {

using lib::pairkit::dist;
using platform::DisplayObject;
using platform::Json;
using platform::Point;

namespace {

constexpr double adsorbLimit = 12;  // a point snaps to a part's middle from this far away, in units of the machine

}  // namespace

void HandledConnector::useHandles(const std::vector<const char*>& names, std::size_t numHolding) {
    for (const char* name : names) points.push_back(&need<DisplayObject>(sprite(name), name));
    held.resize(numHolding);
    initLength = dist(points[0]->position(), points[1]->position()) / 2;
    isConnector = isRope = true;
}

// ---- Where the points are ----

HandledConnector::Points HandledConnector::handlePositions() const {
    Points positions;
    for (const DisplayObject* handle : points) positions.push_back(handle->position());
    return positions;
}

void HandledConnector::setHandlePositions(const Points& positions) {
    for (std::size_t i = 0; i < points.size(); ++i) points[i]->setPosition(positions[i]);
    onHandlesMoved();
    outdateDetector();
}

void HandledConnector::placeHandles(const Points& onScreen) {
    const Points seen(onScreen.begin(), onScreen.begin() + points.size());
    const Point middle = lib::math::boundingBox(seen).centre();
    setPosition(parent() ? parent()->contentToLocal(middle) : middle);
    Points positions;
    for (Point p : seen) positions.push_back(points[0]->parent()->contentToLocal(p));
    setHandlePositions(positions);
}

void HandledConnector::updateEditViewByTransform(double sx, double sy, double dx, double dy) {
    translate(dx, dy);
    Points positions = handlePositions();
    for (Point& p : positions) p = {p.x * sx, p.y * sy};
    setHandlePositions(positions);
}

// ---- What they hold ----

PinResult HandledConnector::checkPin(IPartList& owner) {
    isAutoAdsorbed = false;
    for (Base* part : owner.list()) part->removePin(this);
    for (std::size_t i = 0; i < held.size(); ++i) {
        const Point at = points[i]->localToContent({0, 0});
        const PartsUnder found = findContains(owner.list(), *this, at.x, at.y);
        held[i] = found.lower.empty() ? nullptr : found.lower.front();
        if (found.lower.empty()) continue;
        holder(i)->addPin(this);
        centredOn(holder(i), points[i]);
    }
    return PinResult::done;  // it keeps its place in the drawing order
}

void HandledConnector::centredOn(const Base* part, DisplayObject* handle) {
    if (!part->center() || !parent()) return;
    const Point middle = part->localToContent({0, 0}), at = handle->localToContent({0, 0});
    if (dist(parent()->contentToLocal(middle), parent()->contentToLocal(at)) > adsorbLimit) return;
    isAutoAdsorbed = true;
    Points seen;
    for (const DisplayObject* each : points) seen.push_back(each == handle ? middle : each->localToContent({0, 0}));
    placeHandles(seen);
}

void HandledConnector::onMoved(const MoveEvent& event) {
    const platform::Matrix toScreen = parent()->contentMatrix();
    const Point way = toScreen.apply({event.dx, event.dy}) - toScreen.apply({});
    Points seen;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const bool goesAlong = i < held.size() && holder(i) == event.dragTarget;
        seen.push_back(points[i]->localToContent({0, 0}) + (goesAlong ? way : Point()));
    }
    placeHandles(seen);
}

Point HandledConnector::getPinedPoint(const Base* part) const {
    for (std::size_t i = 0; i < held.size(); ++i)
        if (holder(i) == part) return parent()->contentToLocal(points[i]->localToContent({0, 0}));
    return position();
}

void HandledConnector::cleanPinedDict(Base* part) {
    for (auto& each : held)
        if (each.get() == part) each = nullptr;
}

void HandledConnector::disablePinedPoint(Base* part) {
    for (std::size_t i = 0; i < held.size(); ++i) {
        if (holder(i) != part) continue;
        points[i]->setVisible(false);
        platform::physics().removeBody(points[i]);
    }
}

// ---- In a run ----

DisplayObject* HandledConnector::stickToHit(IMachine& machine, DisplayObject* handle) {
    const Point at = handle->position();
    const std::vector<DisplayObject*> hits = queryRegion(at, zOrder, canBeJoined);
    if (!hits.empty()) machine.addJoint(platform::physics().weld(hits.front(), handle, at.x, at.y));
    else if (handle->body()) handle->body()->setType(platform::BodyType::fixed);
    return hits.empty() ? nullptr : hits.front();
}

void HandledConnector::stop(bool noDetector) {
    Base::stop(noDetector);
    for (DisplayObject* handle : points) {
        handle->setVisible(true);
        handle->toFront();
    }
}

// ---- Records ----

HandledConnector::Points pointsOfRecord(const Json& list, HandledConnector::Points points) {
    auto read = [](const Json& pair, std::size_t index, double& value) {
        if (!pair.is_array() || pair.size() <= index || !pair[index].is_number()) return;
        const double number = pair[index].get<double>();
        constexpr double farthest = 1e6;
        if (std::abs(number) <= farthest) value = number;
    };
    for (std::size_t i = 0; list.is_array() && i < std::min(list.size(), points.size()); ++i) {
        read(list[i], 0, points[i].x);
        read(list[i], 1, points[i].y);
    }
    return points;
}

Json recordOfPoints(const HandledConnector::Points& points) {
    Json list = Json::array();
    for (Point p : points) list.push_back({p.x, p.y});
    return list;
}

}  // namespace app::parts
