#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

namespace {

// Its radius grows from 1 to 2 in one turn, from the top round by the right. The bar covers the drop from 2 back to
// 1. The cam's own unit is a third of the body's width.
const char* const snailCam = R"(
    float unit = body.x / 1.5, gap = 2.0 * inset / body.x;
    vec2 q = p / unit - 0.25;
    float turn = atan(-q.x, q.y + 1e-6) / 6.2831853 + 0.5;
    float spiral = length(q) - (1.0 + turn) + gap;
    float top = -1.5 * (body.y / body.x - gap) - 0.25;
    float bar = length(q - vec2(0.0, clamp(q.y, min(top, 0.0), 0.0))) - gap * 0.5;
    soft *= 1.5;  // what follows counts 1.5 times as far as it is
    return min(spiral, bar) * body.x;)";

}  // namespace

void defineSpecialShapes() {
    std::vector<Shape> letters{
        {"cross", "min(lying(p, 0.0, own.x), upright(p, 0.0, own.x))", parameter("cross", {32, 0})},
        {"shape_L", "min(lying(p, 1.0, own.x), upright(p, -1.0, own.x))"},
        {"shape_T", "min(lying(p, 1.0, own.x), upright(p, 0.0, own.x))"},
        {"shape_U", "min(lying(p, 1.0, own.x), min(upright(p, -1.0, own.x), upright(p, 1.0, own.x)))"},
        {"shape_ll", "min(upright(p, -1.0, own.x), upright(p, 1.0, own.x))"},
    };
    for (Shape& letter : letters) {
        if (letter.own.name.empty()) letter.own = parameter("cross", {48, 0});
        letter.width = outline({6});
    }
    define(letters);

    auto point = [](float x, float y) { return parameter("point", {x, y}); };
    define(std::vector<Shape>{
        // A triangle on the ground whose post hangs from above.
        {"alternator", R"(
    vec2 foot = body - rim, apex = vec2(0.0, body.y * own.y - sign(own.y) * rim);
    vec2 left = vec2(-foot.x, foot.y);
    float triangle = polygon(edge(edge(edge(farAway, p, left, apex), p, apex, foot), p, foot, left));
    float post = min(1.5 + own.y, 1.8) * body.y * 0.5;
    return min(triangle, box(p, vec2(0.0, post - body.y), vec2(own.x * 0.5, post) - rim));)",
         parameter("box", {16, 0}), outline({6})},
        {"bone", R"(
    float ends = length(vec2(abs(p.x) - (body.x - body.y), p.y)) - (body.y - inset);
    return min(ends, box(p, vec2(0.0), vec2(body.x - body.y, 0.75 * body.y) - inset));)",
         parameter("radius", {0, 0})},
        {"snail_cam", snailCam, {}, outline({6})},
        // Flat below; above, it slopes down from one end to the other (own.x = 1: from the left).
        {"pointed_shape", R"(
    float point = own.y * body.x, base = max(body.y * 0.5, body.y - point);
    float low = max(body.y - 2.0 * point, 16.0 + inset) - inset;
    float slope = trapezoid(vec2(p.x * sign(own.x), p.y), body.x - inset, body.y - inset, low);
    return min(slope, box(p, vec2(0.0, body.y - base), vec2(body.x, base) - inset));)",
         point(1, 0.75f)},
        // A house.
        {"pointed_shape_middle", R"(
    vec2 size = body - inset, left = vec2(-1.0, 1.0);
    float height = max(2.0 * min(body.y * 0.5 - 16.0, own.y * body.x), 0.0);
    vec2 top = vec2(0.0, -size.y), eaves = vec2(size.x, height - size.y);
    vec2 roof = edge(edge(farAway, p, left * eaves, top), p, top, eaves);
    vec2 sides = edge(edge(roof, p, eaves, size), p, left * size, left * eaves);
    return polygon(edge(sides, p, size, left * size));)",
         point(1, 0.75f), outline({6})},
        // A tent.
        {"pointed_shape_middle2", R"(
    float base = own.y * 0.5;
    float spike = trapezoid(p.yx, body.y - inset, 0.0, own.x * body.x - inset);
    return min(spike, box(p, vec2(0.0, body.y - base), vec2(body.x, base) - inset));)",
         point(0.3f, 32), outline({6})},
    });
}

}  // namespace lib::shaders
