#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

void defineGrid() {
    define(std::vector<Drawing>{
        // Lines on paper: whOffset is the paper's size and the place of its corner as seen from the lines' origin,
        // zoom.y their scale; strokeWidth the distance between two and half the width of one. Every fourth is twice
        // as thick and has the axes' colour, unless that is clear.
        {"grid3",
         {parameter("whOffset", {1, 1, 0, 0}, 0), parameter("zoom", {1, 1}),
          parameter("axisColor", {0.5f, 0.5f, 0.5f, 1}, 2), parameter("strokeWidth", {32, 3, 0, 0}, 3)},
         R"(
    vec2 p = e.uv * e.p0.xy + e.p0.zw;
    float cell = max(e.p3.x * e.p1.y, 1e-3), width = max(e.p3.y, e.pixel * 0.5);
    vec2 thin = abs(p - cell * floor(p / cell + 0.5)), thick = abs(p - 4.0 * cell * floor(p / (4.0 * cell) + 0.5));
    vec4 line = e.color * (1.0 - smoothstep(0.0, 2.0 * width, min(thin.x, thin.y)));
    if (e.p2.a <= 0.01) return line;
    vec4 axis = vec4(e.p2.rgb, 1.0) * e.color.a;
    return mix(line, axis, 1.0 - smoothstep(width, 3.0 * width, min(thick.x, thick.y)));)"},
        // An older one: cells of about `space`, a whole number of them in the height, and two axes through the middle.
        // zoom.y makes its edges softer.
        {"grid",
         {parameter("whOffset", {1, 1, 0, 0}, 0), parameter("zoom", {1, 1}), parameter("space", {32}, 2),
          parameter("strokeWidth", {3}, 3)},
         R"(
    vec2 p = (e.uv * e.p0.xy + e.p0.zw) * e.p1.x - e.p0.xy * 0.5;
    float cell = e.p0.y / max(floor(e.p0.y / max(e.p2.x, 1e-3)), 1.0), width = e.p3.x * e.p1.x * 0.5;
    float soft = max(0.5 * e.pixel * e.p1.y, 1e-3);
    vec2 lines = abs(p - cell * floor(p / cell + 0.5)), axes = abs(p);
    vec2 seen = 1.0 - smoothstep(width - soft, width + soft, vec2(min(lines.x, lines.y), min(axes.x, axes.y)));
    return e.color * min(seen.x + seen.y, 1.0);)"},
        // One whose lines are thin ridges. strokeWidth is the size of a cell, offset moves it with its two light axes.
        {"grid2",
         {parameter("wh", {1, 1}, 0), parameter("zoom", {1}), parameter("strokeWidth", {32}, 2),
          parameter("offset", {0, 0}, 3)},
         R"(
    float nearness = 1.0 / max(e.p1.x, 1e-3);
    vec2 axes = abs((e.uv * e.p0.xy + e.p3.xy) * nearness - e.p0.xy * 0.5);
    vec2 ridge = 2.0 * abs(fract((e.uv * e.p0.xy + e.p3.xy) / max(e.p2.x, 1e-3)) - 0.5);
    vec2 lines = clamp(ridge - 0.87, 0.0, 1.0) * 4.0;
    float axis = 1.0 - smoothstep(0.0, 1.0, min(axes.x, axes.y) - nearness);
    return mix(e.color * min(lines.x + lines.y, 1.0), vec4(vec3(0.9), 1.0) * e.color.a, axis);)"},
        // Four corners of a frame that breathes. params: the line's width, half the gap in a side and how far it
        // breathes, both as parts of half the width, and how fast.
        {"camera_mark",
         {parameter("wh_tiling", {1, 1, 1, 1}, 0), parameter("params", {3, 0.33333f, 0.2f, 1})},
         R"(
    vec2 p = measure(e, e.p0.xy, e.p1.x);
    float pulse = sin(e.time * e.p1.w);
    float frame = abs(box(p, vec2(0.0), body - e.p1.z * pulse * pulse * body.x - rim)) - rim;
    float gap = e.p1.y * body.x - rim;
    return e.color * covered(max(frame, gap - min(abs(p.x), abs(p.y))));)",
         true},
    });
}

}  // namespace lib::shaders
