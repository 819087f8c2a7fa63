#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

namespace {

// The nearest point of an ellipse, sought from a good start by five steps; each turns it towards p.
const char* const ellipse = R"(
    vec2 at = abs(p), axes = max(body - inset, vec2(0.01));
    vec2 start = axes * (at - axes);
    vec2 c = normalize(start.x < start.y ? vec2(0.01, 1.0) : vec2(1.0, 0.01));
    for (int i = 0; i < 5; ++i) {
        vec2 u = axes * c, v = vec2(-axes.x * c.y, axes.y * c.x);
        float a = dot(at - u, v), g = dot(at - u, u) + dot(v, v);
        if (abs(g) < 1e-6 * axes.x * axes.y) break;
        float b = sqrt(max(g * g - a * a, 0.0));
        c = vec2(b * c.x - a * c.y, a * c.x + b * c.y) / g;
    }
    float d = length(at - axes * c);
    vec2 inside = at / axes;
    return dot(inside, inside) <= 1.0 ? -d : d;)";

}  // namespace

void defineRoundShapes() {
    define(std::vector<Shape>{
        {"sd_circle", "length(p) - (body.x - inset)"},
        {"sd_circle2", "length(p) - (body.x - inset)", parameter("fillColor", {1, 1, 1, 1}), outline({3}), "handle"},
        {"sd_ellipse", ellipse},
        // The flat side runs along the body's top.
        {"sd_half_circle", "max(length(p + vec2(0.0, body.y - 2.0)) - (body.x - inset), inset - body.y - p.y)"},
        {"capsule", "roundBox(p, body - inset, min(body.x, body.y) - inset)"},
        {"capsule_hole", R"(
    vec2 hole = max(own.xy, 0.0) * body;
    return max(box(p, vec2(0.0), body - inset), -roundBox(p, hole, min(hole.x, hole.y)));)",
         parameter("hole", {0.667f, 0.333f})},
    });
    // An older ellipse, whose outline is twice as wide and ends at the body's edge. Its distance is a guess.
    const Shape plain{"ellipse", ""};
    define(std::vector<Drawing>{{plain.name, parametersOf(plain), R"(
    vec2 p = measure(e, e.p0.xy, 2.0 * e.p3.x), axes = max(body - rim, vec2(0.01)), q = p / axes;
    return textured(e, (length(q) - 1.0) / max(length(q / axes), 1e-4));)",
                                 true, "", "filter", true}});
    // One frame of a sheet, whose outline is the picture itself in other colours. Nothing repeats.
    define(std::vector<Drawing>{{"sd_circle_sheet",
         {parameter("wh", {1, 1}, 0), parameter("tiling", {0, 0, 1, 1}),
          parameter("outlineColor", {0.2f, 0.2f, 0.2f, 1}, 2), outline({3, 1 / 3.0f})},
         R"(
    vec4 fill = paint(e, e.uv) * e.color;
    e.uv = (e.uv - e.p1.xy) / max(e.p1.zw, vec2(1e-6));
    float d = length(measure(e, e.p0.xy, e.p3.x)) - (body.x - inset);
    soft = max(soft, e.p3.x * e.p3.y);  // 1 as the marbles have it
    return edged(d, fill, e.p2.a <= 0.01 ? fill : fill * e.p2);)",
         true}});
}

}  // namespace lib::shaders
