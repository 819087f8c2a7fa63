#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

namespace {

// A soft line along a cubic curve: its nearest point is sought from three places.
const Drawing& wire() {
    static const Drawing drawing{"cubic_bezier",
                                 {parameter("wh_tiling", {1, 1, 1, 1}, 0), parameter("p01", {-1, 1, 0, 1}),
                                  parameter("p23", {0, -1, 1, -1}, 2), outline({0.1f}, 0, "strokeWidth")},
                                 R"(
    vec4 color = material(e);
    vec2 p = measure(e, e.p0.xy, 0.0);
    vec2 a = e.p1.xy * body - sign(e.p1.xy) * 3.0, b = e.p1.zw * body, c = e.p2.xy * body;
    vec2 d = e.p2.zw * body - sign(e.p2.zw) * 3.0;
    vec2 c3 = d - a + 3.0 * (b - c), c2 = 3.0 * (a - 2.0 * b + c), c1 = 3.0 * (b - a), c0 = a - p;
    float reach = max(e.p3.x * body.x * 0.5, 1e-6), least = 1e12;
    for (int i = 0; i < 3; ++i) {
        float t = float(i) * 0.5;
        for (int step = 0; step < 3; ++step) {
            vec2 along = (3.0 * c3 * t + 2.0 * c2) * t + c1;
            t -= dot(along, ((c3 * t + c2) * t + c1) * t + c0) / max(dot(along, along), 1e-6);
        }
        t = clamp(t, 0.0, 1.0);
        vec2 away = ((c3 * t + c2) * t + c1) * t + c0;
        least = min(least, dot(away, away));
    }
    return color * (1.0 - smoothstep(-reach, reach, least));)",
                                 true};
    return drawing;
}

// Lines along the sides of a thing, across the whole screen, and through its middle.
const Drawing& guides() {
    static const Drawing drawing{"align_tool",
                                 parametersOf({"", "", parameter("cross", {32, 32}), outline({6})}),
                                 R"(
    vec2 p = measure(e, e.p0.xy, e.p3.x), thing = e.p1.yx * 0.5, q = abs(p) - thing;
    float inside = max(q.x, q.y);
    float sides = max(min(q.x, q.y), -inside);
    float middle = max(min(abs(p.x), abs(p.y)) + rim - 1.5, -inside);
    float a = (band(sides) + band(middle)) * e.p2.a * e.color.a;
    return vec4(e.p2.rgb * a, a);)",
                                 true};
    return drawing;
}

}  // namespace

void defineGearsAndMarks() {
    auto gear = [](float teeth) { return parameter("gear", {64, 32, 64, teeth}); };
    // Turns p so that the nearest tooth, or pocket, lies to the right.
    const std::string sector = R"(
    float part = 6.2831853 / max(own.w, 1.0);
    float turn = floor(atan(p.y, abs(p.x) < 1e-6 ? 1e-6 : p.x) / part + 0.5) * part;
    float c = cos(turn), s = sin(turn);
    vec2 q = vec2(c * p.x + s * p.y, c * p.y - s * p.x);)";
    define(std::vector<Shape>{
        // own: a tooth's width within the disc and at its tip, its length with the part within the disc, how many.
        {"gear", sector + R"(
    float root = body.x - own.z * 0.5 - inset;
    return min(length(p) - root, trapezoid(q - vec2(root, 0.0), own.z * 0.5, own.x * 0.5, own.y * 0.5));)",
         gear(1)},
        // own.z: the pockets' width, own.w: how many.
        {"organizer_kernel", sector + R"(
    return max(length(p) - (body.x - rim), own.z * 0.5 - length(q - vec2(body.x - inset, 0.0)));)",
         gear(4), outline({6})},
        // All but a window in the middle.
        {"region_mask", "max(box(p, vec2(0.0), body), -box(p, vec2(0.0), own.xy * 0.5))",
         parameter("region", {32, 32}), outline({6}), "walled"},
    });
    define(std::vector<Drawing>{wire(), guides()});
}

}  // namespace lib::shaders
