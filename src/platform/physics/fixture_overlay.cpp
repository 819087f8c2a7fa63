#include "platform/drawing/painter.h"
#include "platform/physics/world.h"

namespace platform {

namespace {

// What Box2D holds of the world, drawn over the picture.
class FixtureOverlay : public DisplayObject {
public:
    explicit FixtureOverlay(Physics::State& world) : world(world) {}

    void paint(Painter& painter) override {
        for (Body* body : world.bodies) {
            Body::State& data = *body->state();
            if (!data.box) continue;
            if (data.object->parent() != frame) enter(data.object->parent());
            color = colorOf(data);
            for (b2Fixture* each = data.box->GetFixtureList(); each; each = each->GetNext()) {
                draw(each->GetShape(), data.box->GetTransform());
                if (corners.size() > mostCorners) flush(painter);
            }
        }
        flush(painter);
        frame = nullptr;
    }
    bool hits(Point) const override { return false; }

protected:
    Bounds measure() const override { return {}; }  // the pictures' bounds stay what they are

private:
    static constexpr std::size_t mostCorners = 30000;

    static Color colorOf(const Body::State& data) {
        if (data.isSensor) return {1, 0.85f, 0.1f, 1};
        if (data.type == BodyType::fixed) return {0.2f, 0.9f, 0.3f, 1};
        return data.box->IsAwake() ? Color{1, 0.35f, 0.3f, 1} : Color{0.6f, 0.6f, 0.65f, 1};
    }

    void enter(Group* parent) {
        frame = parent;
        toOwn = contentMatrix().inverse() * (parent ? parent->contentMatrix() : Matrix{});
    }

    void draw(b2Shape* shape, const b2Transform& pose) {
        std::vector<b2Vec2> points;
        bool isSolid = shape->GetType() == b2Shape::e_polygon || shape->GetType() == b2Shape::e_circle;
        if (shape->GetType() == b2Shape::e_polygon) {
            auto* polygon = static_cast<b2PolygonShape*>(shape);
            points.assign(polygon->m_vertices, polygon->m_vertices + polygon->m_count);
        } else if (shape->GetType() == b2Shape::e_circle) {
            auto* circle = static_cast<b2CircleShape*>(shape);
            constexpr int sides = 32;
            for (int i = 0; i < sides; ++i) {
                b2Rot turn(2 * b2_pi * i / sides);
                points.push_back(circle->m_p + circle->m_radius * b2Vec2(turn.c, turn.s));
            }
            points.push_back(circle->m_p);  // a spoke, to see it turn
        } else if (shape->GetType() == b2Shape::e_edge) {
            auto* edge = static_cast<b2EdgeShape*>(shape);
            points = {edge->m_vertex1, edge->m_vertex2};
        } else {
            auto* chain = static_cast<b2ChainShape*>(shape);
            points.assign(chain->m_vertices, chain->m_vertices + chain->m_count);
        }
        std::vector<Point> seen;
        for (b2Vec2 p : points) seen.push_back(toOwn.apply(units::fromPoint(b2Mul(pose, p))));
        if (isSolid) addSurface(seen);
        for (std::size_t i = 0; i < seen.size(); ++i) addLine(seen[i], seen[(i + 1) % seen.size()]);
    }

    void addSurface(const std::vector<Point>& outline) {
        auto first = static_cast<std::uint16_t>(corners.size());
        for (Point p : outline) addCorner(p, 0.25f);
        for (std::uint16_t i = 1; i + 1u < outline.size(); ++i)
            for (int corner : {0, int(i), i + 1}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
    }

    void addLine(Point from, Point to) {
        Point way = to - from;
        double length = std::hypot(way.x, way.y);
        if (length == 0) return;
        constexpr double halfWidth = 1.5;
        Point side{-way.y / length * halfWidth, way.x / length * halfWidth};
        auto first = static_cast<std::uint16_t>(corners.size());
        for (Point p : {from - side, from + side, to + side, to - side}) addCorner(p, 1);
        for (int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
    }

    void addCorner(Point p, float alpha) {
        Mesh::Vertex corner;
        corner.x = static_cast<float>(p.x);
        corner.y = static_cast<float>(p.y);
        corner.r = color.r;
        corner.g = color.g;
        corner.b = color.b;
        corner.a = alpha;
        corners.push_back(corner);
    }

    void flush(Painter& painter) {
        painter.triangles(corners, triangles, Fill{});
        corners.clear();
        triangles.clear();
    }

    Physics::State& world;
    Group* frame = nullptr;  // whose coordinates the bodies at hand live in
    Matrix toOwn;
    Color color;
    std::vector<Mesh::Vertex> corners;
    std::vector<std::uint16_t> triangles;
};

}  // namespace

void Physics::drawShapes(bool value, Group* over) {
    if (state->overlay) state->overlay->removeSelf();
    state->overlay = nullptr;
    if (!value) return;
    state->overlay = make<FixtureOverlay>(*state);
    (over ? over : stage())->insert(state->overlay);
}

}  // namespace platform
