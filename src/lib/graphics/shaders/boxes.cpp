#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

namespace {

// The hull of two discs that touch the body's ends.
const char* const roundedCone = R"(
    vec2 radius = (body.y - inset) * own.xy;
    float from = inset - body.x + radius.x, to = body.x - inset - radius.y, apart = max(to - from, 0.001);
    float s = clamp((radius.x - radius.y) / apart, -1.0, 1.0), c = sqrt(1.0 - s * s);
    p = vec2(p.x - from, abs(p.y));
    float along = c * p.x - s * p.y;
    if (along < 0.0) return length(p) - radius.x;
    if (along > c * apart) return length(p - vec2(apart, 0.0)) - radius.y;
    return s * p.x + c * p.y - radius.x;)";

}  // namespace

void defineBoxes() {
    auto fillColor = parameter("fillColor", {1, 1, 1, 1});
    auto rab = parameter("rab", {1, 1});  // how high the left and the right end are, as a part of the body's height
    define(std::vector<Shape>{
        {"rectangle", "box(p, vec2(0.0), body - inset)"},
        {"rect_fill_stroke", "roundBox(p, body - inset, more.y * 0.5)", fillColor, outline({3, 0}), "handle"},
        // Corners are told from -1 to 1 over the body. Two at one place leave a line.
        {"triangle", R"(
    vec2 a = own.xy * body - sign(own.xy) * rim;
    vec2 b = own.zw * body - sign(own.zw) * rim;
    vec2 c = more.xy * body - sign(more.xy) * rim;
    return polygon(edge(edge(edge(farAway, p, a, b), p, b, c), p, c, a));)",
         parameter("trianglePoint", {-1, 1, -1, -1}), outline({1, 1, 6}, 2)},
        {"trapezoid", "trapezoid(p, body.x - inset, (body.y - inset) * own.x, (body.y - inset) * own.y)", rab},
        {"trapezoid_fill_stroke",
         "trapezoid(p, body.x - inset, body.y * more.x - inset, body.y * more.y - inset)", fillColor,
         outline({1, 1, 3}, 2, "rabStroke"), "handle"},
        {"trapezoid_stroke", "trapezoid(p, body.x - rim, body.y * own.x - rim, body.y * own.y - rim)", rab,
         outline({3}), "stroked"},
        {"rounded_cone", roundedCone, rab},
        {"rhombus", R"(
    vec2 b = max(body - inset, vec2(0.01)), q = abs(p);
    float h = clamp((b.x * (b.x - 2.0 * q.x) - b.y * (b.y - 2.0 * q.y)) / dot(b, b), -1.0, 1.0);
    float d = length(q - 0.5 * b * vec2(1.0 - h, 1.0 + h));
    return q.x * b.y + q.y * b.x < b.x * b.y ? -d : d;)",
         {}, outline({6})},
    });
}

}  // namespace lib::shaders
