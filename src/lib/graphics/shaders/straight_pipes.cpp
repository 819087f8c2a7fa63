#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

// Where a channel reaches the body's edge its shape runs on beyond, so that the pipe stays open there.
void defineStraightPipes() {
    auto width = [](float channel, float corner) { return parameter("cross", {channel, corner}); };
    std::vector<Shape> pipes{
        // The body, moved and grown: only sides that lie within the body get a line.
        {"tile_pipe", "box(p, own.xy * 0.5, body + own.zw * 0.5)", parameter("tileInfo", {0, 0, 0, 0})},
        {"rect_pipe", "abs(p.y) - (body.y - inset)"},
        // A passage along the ground and an inlet from above.
        {"house_pipe", R"(
    float c = own.x * 0.5;
    float passage = box(p, vec2(0.0, body.y - c), vec2(2.0 * body.x, c - rim));
    float inlet = box(p, vec2(0.0, -0.1 * body.y), vec2(c - rim, body.y));
    return min(box(p, vec2(0.0), body - rim), min(passage, inlet));)",
         width(64, 0)},
        {"tee_pipe", R"(
    float c = own.x * 0.5 - rim;
    return min(abs(p.y + 0.5 * body.y) - c, box(p, vec2(0.0, 0.5 * body.y), vec2(c, body.y)));)",
         width(64, 0)},
        // Inside the crossing a corner is nearer than the sides are.
        {"cross_pipe", R"(
    vec2 q = abs(p) - (own.x * 0.5 - rim);
    return (q.x < 0.0 && q.y < 0.0 ? -length(q) : min(q.x, q.y)) + own.y * 0.5;)",
         width(62, 32)},
        // From the upper left to the lower right corner, equally high everywhere.
        {"slope_pipe", R"(
    float c = own.x * 0.5 - rim;
    vec2 along = normalize(vec2(body.x + rim, body.y - c));
    return abs(p.y * along.x - p.x * along.y) - c * along.x;)",
         width(64, 0)},
    };
    for (Shape& pipe : pipes) {
        pipe.width = outline({6});
        pipe.look = "walled";
        pipe.isOpen = true;
    }
    define(pipes);
    // Two walls that hold a half disc, open at the top and at the bottom. All of it is filled.
    define(std::vector<Drawing>{{"funnel_pipe",
         parametersOf({"", "", parameter("ring", {0.125f, 0.25f})}),
         R"(
    vec2 p = measure(e, e.p0.xy, e.p3.x), top = vec2(0.0, -body.y);
    vec2 ring = e.p1.xy * body.x;
    float walls = max(wall(p, top, body.x, ring.x), max(rim - body.y - p.y, ring.y - rim - abs(p.x)));
    float inside = min(walls, length(p - top) - body.x);
    float line = band(walls);
    return (ink(e.p2) * e.color.a * line + material(e) * covered(inside) * (1.0 - line)) * cut(p);)",
         true, "", "filter", true}});
}

}  // namespace lib::shaders
