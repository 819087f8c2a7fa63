#include "app/ui/scene_build/scripts/links/rope.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "lib/graphics/display_ext.h"
#include "lib/polygon/pairkit.h"

namespace app::parts {

using platform::DisplayObject;
using platform::Json;
using platform::Point;

namespace {

constexpr double leastReach = 40;  // on both sides of the rope a finger finds it
constexpr double ropeOverlap = 8;  // its links are drawn so much longer than they are

}  // namespace

void Rope::initialize(const PartRecord& info, const PartOptions& given) {
    Base::initialize(info, given);
    useHandles(kind.isBent ? std::vector{"a", "b", "c", "d"} : std::vector{"a", "b"}, 2);

    GodotSprite* texture = sprite("texture");
    body = &need<platform::Shape>(texture, "texture");
    body->setVisible(false);
    link.emplace(*texture);
    texture->physicProperties.reset();  // only its copies become bodies
    if (kind.beads) {
        link->shaderName = "sd_circle";
        link->outline *= 2;
        link->texture = params().textureOrDefault(kind.beads);
        link->color = params().color().value_or(platform::Color());
        link->outlineColor = params().outlineColor();
    }

    outline = add<platform::Mesh>(std::vector<platform::Mesh::Vertex>(), std::vector<std::uint16_t>());
    outline->setVisible(false);
    outline->setHitTestable(true);
    fakeRope = createFakeRope(*link);
    onHandlesMoved();
}

std::unique_ptr<FakeRope> Rope::createFakeRope(const LinkTexture& link) {
    return std::make_unique<FakeRope>(way(), link, kind.beads ? 0 : ropeOverlap);
}

// ---- Its way ----

std::vector<DisplayObject*> Rope::way() const {
    const auto& points = handles();
    return kind.isBent ? std::vector{points[0], points[2], points[3], points[1]} : points;
}

// Straight pieces as long as the legs, as thick as a link.
Links Rope::legs() const {
    Links all;
    const std::vector<DisplayObject*> points = way();
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Point from = points[i - 1]->position(), to = points[i]->position();
        const double length = lib::pairkit::dist(from, to);
        all.push_back({.middle = lib::pairkit::lerp(0.5, from, to),
                       .rotation = lib::pairkit::angle(to - from),
                       .solid = {length, link->wh.y},
                       .ropeLength = length});
    }
    return all;
}

void Rope::onHandlesMoved() {
    fakeRope->update();
    std::vector<platform::Mesh::Vertex>& corners = outline->editVertices();
    std::vector<std::uint16_t> triangles;
    corners.clear();
    for (const Link& leg : legs()) {
        const Point across = lib::pairkit::mul(std::max(leg.solid.y / 2, leastReach),
                                               lib::pairkit::normalize(lib::pairkit::perpendicular(leg.far() - leg.near())));
        const auto first = static_cast<std::uint16_t>(corners.size());
        for (Point p : {leg.near() - across, leg.near() + across, leg.far() - across, leg.far() + across})
            corners.push_back({static_cast<float>(p.x), static_cast<float>(p.y)});
        for (int corner : {0, 2, 3, 0, 3, 1}) triangles.push_back(first + corner);
    }
    outline->setIndices(triangles);
}

Point Rope::getWH() const {
    const platform::Bounds& shown = fakeRope->getView()->localBounds();
    return {shown.width(), shown.height()};
}

bool Rope::touchContains(double x, double y) const { return outline->hits(outline->contentToLocal({x, y})); }

std::vector<platform::Fixture> Rope::onCreateDetectorPhysics() {
    std::vector<platform::Fixture> boxes;
    for (const Link& leg : legs())
        boxes.emplace_back().box = {leg.middle.x, leg.middle.y, leg.solid.x / 2, leg.solid.y / 2, leg.rotation};
    return boxes;
}

// ---- Look ----

void Rope::updateMaterialInfo(const PartRecord& row, const std::optional<platform::Color>& tint) {
    fakeRope->updateMaterialInfo(row.params, tint);
}

void Rope::onChangeTheme(const PartParams& preset) {
    if (ropeJoint) ropeJoint->updateMaterialInfo(preset);
}

bool Rope::isMarked() const {
    if (isMarkedByHand) return true;
    return holder(0) && holder(0)->isMarked() && (!holder(1) || holder(1)->isMarked());
}

// ---- Records ----

PartRecord Rope::toData() const {
    PartRecord record = Base::toData();
    const Points at = handlePositions();
    if (kind.isBent) record.more["other"] = recordOfPoints(at);
    else record.more["other"] = {{"a", {{"x", at[0].x}, {"y", at[0].y}}}, {"b", {{"x", at[1].x}, {"y", at[1].y}}}};
    return record;
}

void Rope::fromData(const PartRecord& record) {
    if (!record.transform) return;
    record.transform->applyTo(*this);
    const Json* other = record.find("other");
    if (!other) return;
    Json list = *other;
    if (other->is_object()) {  // by name
        list = Json::array();
        for (const char* name : {"a", "b"}) {
            const Json point = other->value(name, Json::object());
            list.push_back({point.value("x", Json()), point.value("y", Json())});
        }
    }
    Points points = pointsOfRecord(list, {{-100, 0}, {100, 0}, {-100, -100}, {100, -100}});
    points.resize(handles().size());
    setHandlePositions(points);
}

// ---- A run ----

void Rope::start(IMachine& machine) {
    Base::start(machine);
    fakeRope->hide();
}

// Chains are there before pins look for them.
void Rope::onBeforeCreate(IMachine& machine) {
    if (kind.beads) tie(machine);
}

void Rope::create(IMachine& machine) {
    if (!kind.beads) tie(machine);
}

void Rope::tie(IMachine& machine) {
    const std::vector<DisplayObject*> points = way();
    std::vector<Point> path;
    for (const DisplayObject* each : points) path.push_back(each->position());
    DisplayObject *start = stickToHit(machine, points.front()), *end = stickToHit(machine, points.back());
    for (std::size_t i = 1; i + 1 < points.size(); ++i) points[i]->setVisible(false);
    ropeJoint = std::make_unique<PhysicsRope>(
        *this, points.front(), path,
        PhysicsRope::Ends{start ? start : points.front(), end ? end : points.back()}, *link,
        kind.beads ? 0 : ropeOverlap, kind.beads ? "body" : "texture");
}

void Rope::stop(bool noDetector) {
    ropeJoint.reset();
    HandledConnector::stop(noDetector);
    fakeRope->show();
}

// ---- Springs ----

Spring::Behaviour Spring::behaviourAt(double length) {
    constexpr double normal = 512, least = 0.4, most = 2;
    const double ratio = std::clamp(length / normal, least, most);
    return {0.1 * ratio, 2.75 * ratio};
}

std::unique_ptr<FakeRope> Spring::createFakeRope(const LinkTexture& link) {
    return std::make_unique<FakeSpring>(way(), link);
}

void Spring::start(IMachine& machine) {
    Base::start(machine);
    fakeRope->update();
    fakeRope->startUpdate();
}

// The parts under its ends carry the ends, and these two are held by the spring.
void Spring::tie(IMachine& machine) {
    DisplayObject *a = way().front(), *b = way().back();
    stickToHit(machine, a);
    stickToHit(machine, b);
    auto joint = platform::physics().distance(a, b, a->position(), b->position());
    if (!joint) return;
    const double length = lib::pairkit::dist(a->position(), b->position());
    const Behaviour behaviour = behaviourAt(length);
    joint->setSpring(behaviour.frequency, behaviour.dampingRatio);
    joint->setLength(length * restLength);
    machine.addJoint(joint, this);
}

void Spring::stop(bool noDetector) {
    fakeRope->stopUpdate();
    HandledConnector::stop(noDetector);
    fakeRope->update();
}

}  // namespace app::parts
