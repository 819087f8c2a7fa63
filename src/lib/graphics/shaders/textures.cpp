#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

namespace {

// A plane of cells with a point in each; `gap` opens between what lies nearest to two of them. One cell is 25.6 units.
const char* const cells = R"(
vec2 voronoi_point(vec2 cell, float noise) {
    return cell + fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * noise);
}
float voronoi_border(vec2 p, float noise) {
    vec2 cell = floor(p), home = cell, nearest = vec2(8.0);
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            vec2 other = cell + vec2(float(x), float(y)), to = voronoi_point(other, noise) - p;
            if (dot(to, to) < dot(nearest, nearest)) nearest = to, home = other;
        }
    float border = 8.0;
    for (int y = -2; y <= 2; ++y)
        for (int x = -2; x <= 2; ++x) {
            vec2 to = voronoi_point(home + vec2(float(x), float(y)), noise) - p, between = to - nearest;
            if (dot(between, between) > 1e-5) border = min(border, dot(0.5 * (nearest + to), normalize(between)));
        }
    return border;
}
)";

}  // namespace

void defineTextures() {
    auto component = [](const char* name, int at, float initial) { return EffectParameter{name, 0, at, 1, {initial}}; };
    define(std::vector<Drawing>{
        {"tiling",
         {component("tilingX", 0, 1), component("tilingY", 1, 1), component("rotation", 2, 0),
          component("ratio", 3, 1)},
         "paint(e, e.uv * e.p0.xy) * e.color"},
        // transform: moved by so many repeats, and turned.
        {"dynamic_tilling",
         {parameter("wh_tiling", {1, 1, 1, 1}, 0), parameter("wh", {1, 1}, 0), {"tiling", 0, 2, 2, {1, 1}},
          parameter("transform", {0, 0, 0})},
         R"(
    vec2 q = e.uv * e.p0.zw - e.p1.xy;
    float c = cos(e.p1.z), s = sin(e.p1.z);
    return paint(e, vec2(c * q.x - s * q.y, s * q.x + c * q.y)) * e.color;)"},
        {"tint", {}, "paint(e, e.uv).a * e.color"},
        {"voronoi",
         {parameter("wh", {1, 1}, 0), component("noise", 2, 224124.5453f), component("gap", 3, 0)},
         R"(
    vec4 color = paint(e, e.uv) * e.color;
    vec2 p = e.uv * e.p0.xy / 25.6 - vec2(0.0, 2.0 * e.p0.w);
    return color * smoothstep(e.p0.w - 0.01, e.p0.w, voronoi_border(p, e.p0.z));)",
         false, cells},
        // A ribbon's mesh: u runs across it, its edges are soft.
        {"corner_colors", {}, "e.color * clamp(16.0 * min(e.uv.x, 1.0 - e.uv.x), 0.0, 1.0)", false, "", "generator", false,
         true},
        {"hole", {component("radius", 0, 0.1f)},
         "paint(e, e.uv) * e.color * step(e.p0.x, length(e.uv - 0.5))"},
        {"test", {}, R"(
    float noise = fract(sin(dot(e.uv, vec2(12.9898, 78.233))) * 438.5453);
    return paint(e, e.uv) * e.color * noise * noise;)"},

        // Of two pictures. What is drawn in the second is missing in the first...
        {"eraser", {component("scaleX", 0, 1), component("scaleY", 1, 1)},
         "e.color * paint(e, e.uv) * (1.0 - paint2(e, e.uv * e.p0.xy).a)", false, "", "composite"},
        // ... and the second repeated within the shape of the first.
        {"texture_tiling",
         {component("tilingX", 0, 1), component("tilingY", 1, 1), component("offsetX", 2, 0),
          component("offsetY", 3, 0)},
         "e.color * paint(e, e.uv).a * paint2(e, e.uv * e.p0.xy + e.p0.zw)", false, "", "composite"},
    });
}

}  // namespace lib::shaders
