#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

// own.x is half the thickness of walls, own.y half the side of the corner's square, as parts of half the body's width.
void defineCurvedBlocks() {
    auto ring = [](float thickness, float corner) { return parameter("ring", {thickness, corner}); };
    define(std::vector<Shape>{
        {"curved_block", R"(
    vec2 size = body - inset;
    float thick = 2.0 * (own.x * body.x - rim);
    float face = curve(p, vec2(thick - size.x, -size.y), vec2(size.x, size.y - thick), body.y >= body.x);
    return max(box(p, vec2(0.0), size), face);)",
         ring(0.125f, 1)},
        {"curved_alternator", R"(
    vec2 size = body - inset;
    float thick = 2.0 * (own.x * body.x - rim);
    vec2 from = vec2(thick + inset, -size.y), to = vec2(size.x, size.y - thick);
    float face = curve(vec2(abs(p.x), p.y), from, to, to.y - from.y >= to.x - from.x);
    return max(box(p, vec2(0.0), size), face);)",
         ring(0.125f, 1)},
        // An L whose inner corner is round.
        {"curved_corner", R"(
    float thick = own.x * body.x - rim, corner = own.y * body.x;
    vec2 low = vec2(-body.x, body.y), middle = low + vec2(2.0, -2.0) * corner;
    vec2 wide = (vec2(2.0 * corner) - inset) * 0.5;
    float square = box(p, low + vec2(1.0, -1.0) * (inset + wide.x), wide);
    square = max(square, 2.0 * (corner - thick) - inset - length(p - middle));
    float left = box(p, vec2(inset + thick - body.x, 0.0), vec2(thick, body.y - inset));
    float ground = box(p, vec2(0.0, body.y - inset - thick), vec2(body.x - inset, thick));
    return min(square, min(left, ground));)",
         ring(0.125f, 0.8f)},
        // An L with a channel that bends in its middle and is open at both ends.
        {"elbow_corner", R"(
    float side = own.y * body.x, channel = side - 2.0 * own.x * body.x + rim;
    vec2 leg = vec2(side - rim, 0.0), bend = vec2(2.0 * side + 2.0 - body.x, body.y - 2.0 * side - 2.0);
    float left = box(p, vec2(inset - body.x + leg.x, 0.0), vec2(leg.x, body.y - inset));
    float ground = box(p, vec2(0.0, body.y - inset - leg.x), vec2(body.x - inset, leg.x));
    vec2 q = vec2(bend.x - p.x, p.y - bend.y);
    float away = q.x > 0.0 && q.y > 0.0 ? abs(length(q) - side)
        : min(q.y > 0.0 ? 1e6 : abs(q.x - side), q.x > 0.0 ? 1e6 : abs(q.y - side));
    return max(min(left, ground), channel - away);)",
         ring(0.125f, 0.8f)},
    });
}

}  // namespace lib::shaders
