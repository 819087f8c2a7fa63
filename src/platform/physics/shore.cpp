#include "platform/physics/shore.h"

namespace platform {

namespace {

struct Surface {
    float distance = b2_maxFloat;  // negative inside
    b2Vec2 normal{0, 0};
};

Surface pointSurface(b2Vec2 centre, float radius, b2Vec2 p) {
    b2Vec2 away = p - centre;
    float distance = away.Normalize();
    return {distance - radius, distance > 0 ? away : b2Vec2(0, -1)};
}

Surface lineSurface(b2Vec2 from, b2Vec2 to, b2Vec2 p) {
    b2Vec2 way = to - from;
    float share = b2Clamp(b2Dot(p - from, way) / b2Dot(way, way), 0.0f, 1.0f);
    return pointSurface(from + share * way, 0, p);
}

Surface polygonSurface(const b2PolygonShape& polygon, b2Vec2 p) {
    Surface face;
    face.distance = -b2_maxFloat;
    int nearest = 0;
    for (int i = 0; i < polygon.m_count; ++i) {
        float distance = b2Dot(polygon.m_normals[i], p - polygon.m_vertices[i]);
        if (distance > face.distance) {
            face = {distance, polygon.m_normals[i]};
            nearest = i;
        }
    }
    if (face.distance <= 0) return face;
    return lineSurface(polygon.m_vertices[nearest], polygon.m_vertices[(nearest + 1) % polygon.m_count], p);
}

Surface surfaceOf(b2Shape* shape, int child, b2Vec2 p) {
    switch (shape->GetType()) {
        case b2Shape::e_circle: {
            auto* circle = static_cast<b2CircleShape*>(shape);
            return pointSurface(circle->m_p, circle->m_radius, p);
        }
        case b2Shape::e_polygon:
            return polygonSurface(*static_cast<b2PolygonShape*>(shape), p);
        case b2Shape::e_edge: {
            auto* edge = static_cast<b2EdgeShape*>(shape);
            return lineSurface(edge->m_vertex1, edge->m_vertex2, p);
        }
        case b2Shape::e_chain: {
            b2EdgeShape edge;
            static_cast<b2ChainShape*>(shape)->GetChildEdge(&edge, child);
            return lineSurface(edge.m_vertex1, edge.m_vertex2, p);
        }
        default:
            return {};
    }
}

b2AABB widened(b2AABB box, float by) {
    box.lowerBound -= b2Vec2(by, by);
    box.upperBound += b2Vec2(by, by);
    return box;
}

}  // namespace

void Shore::hold(Liquid& liquid, float seconds) {
    touches.clear();
    float margin = radius + liquid.spacing;  // no drop goes farther in one step
    b2AABB wet = widened(liquid.bounds(), margin);
    for (b2Body* body = world.GetBodyList(); body; body = body->GetNext()) {
        for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
            if (fixture->GetFilterData().maskBits == 0) continue;  // what touches nothing doesn't hold water either
            for (int child = 0; child < fixture->GetShape()->GetChildCount(); ++child) {
                b2AABB box;
                fixture->GetShape()->ComputeAABB(&box, body->GetTransform(), child);
                if (!b2TestOverlap(box, wet)) continue;
                liquid.eachIn(widened(box, margin), [&](Liquid::Drop& drop) {
                    if (!fixture->IsSensor()) hold(drop, fixture, child, seconds);
                    if (drop.tellsContacts) note(drop, fixture, child);
                });
            }
        }
    }
}

void Shore::hold(Liquid::Drop& drop, b2Fixture* fixture, int child, float seconds) {
    b2Body* body = fixture->GetBody();
    b2Vec2 wanted = drop.at;
    // Seen from the body, which moves as well, the drop came from here.
    b2Vec2 from = drop.before + seconds * body->GetLinearVelocityFromWorldPoint(drop.before);
    constexpr float shortest = 1e-10f;
    b2RayCastOutput hit;
    if (b2DistanceSquared(from, wanted) > shortest && fixture->RayCast(&hit, {from, wanted, 1}, child))
        drop.at = from + hit.fraction * (wanted - from) + radius * hit.normal;

    const b2Transform& pose = body->GetTransform();
    Surface surface = surfaceOf(fixture->GetShape(), child, b2MulT(pose, drop.at));
    if (surface.distance < radius) drop.at += (radius - surface.distance) * b2Mul(pose.q, surface.normal);
    if (drop.at == wanted || body->GetType() != b2_dynamicBody || seconds <= 0) return;

    // Light bodies are not thrown about by a single drop.
    float shared = mass * body->GetMass() / (mass + body->GetMass());
    b2Vec2 push = (shared / seconds) * (wanted - drop.at);
    bool isHard = push.Length() > 0.2f * shared;  // a still pond lets bodies sleep
    body->ApplyLinearImpulse(push, drop.at, isHard);
}

void Shore::note(const Liquid::Drop& drop, b2Fixture* fixture, int child) {
    const b2Transform& pose = fixture->GetBody()->GetTransform();
    Surface surface = surfaceOf(fixture->GetShape(), child, b2MulT(pose, drop.at));
    constexpr float slack = 1.2f;  // a drop that rests on something touches it all the time
    if (surface.distance > slack * radius) return;
    touches.push_back({drop.id, fixture, drop.at - surface.distance * b2Mul(pose.q, surface.normal)});
}

}  // namespace platform
