#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

// Discs, frames, bars and rings in the fill's own colour. width and height are the object's size.
void definePrimitives() {
    std::vector<EffectParameter> size{component("width", 0, 1), component("height", 1, 1)};
    auto stroked = [&](float width) {
        auto all = size;
        all.push_back(component("strokeWidth", 2, width));
        all.push_back(component("ratio", 3, 1));
        return all;
    };
    define(std::vector<Drawing>{
        {"circle", {component("softness", 0, 0.1f, 0, 1)}, R"(
    float inside = 0.5 - length(e.uv - 0.5), edge = e.pixel / max(min(e.size.x, e.size.y), 1e-3);
    return paint(e, e.uv) * e.color * clamp(inside / max(e.p0.x, edge), 0.0, 1.0);)"},
        {"circle_colored_outline", {component("softness", 0, 0.1f, 0, 1)}, R"(
    float inside = 0.5 - length(e.uv - 0.5), edge = e.pixel / max(min(e.size.x, e.size.y), 1e-3);
    return turns(e.time) * paint(e, e.uv).a * e.color * clamp(inside / max(e.p0.x, edge), 0.0, 1.0);)",
         true},
        // White, whatever the picture: what it is drawn over with "erase" is gone.
        {"erase", {}, "e.color * clamp((0.5 - length(e.uv - 0.5)) / 0.25, 0.0, 1.0)"},
        {"circle_fill", size, R"(
    vec2 p = measure(e, e.p0.xy, 0.0);
    return e.color * covered(length(p) - (body.x - 2.0));)",
         true},
        {"rectangle_fill", size, R"(
    vec2 p = measure(e, e.p0.xy, 0.0);
    return e.color * covered(box(p, vec2(0.0), body - 2.0));)",
         true},
        {"rectangle_stroke", stroked(6), R"(
    vec2 p = measure(e, e.p0.xy, e.p0.z);
    return e.color * band(box(p, vec2(0.0), body - inset));)",
         true},
        {"circle_stroke", stroked(3), R"(
    vec2 p = measure(e, e.p0.xy, 2.0 * e.p0.z), q = p / max(body - rim, vec2(0.01));
    return e.color * band((length(q) - 1.0) * length(p) / max(length(q), 0.01));)",
         true},
        // A mark of a ruler: a lying bar, and an upright one at its first quarter.
        {"scale", {size[0], size[1], component("strokeWidth", 2, 6)}, R"(
    vec2 p = measure(e, e.p0.xy, 0.0);
    float half_ = e.p0.z * 0.5, lying = box(p, vec2(0.0), vec2(body.x - 2.0, half_));
    return e.color * covered(min(lying, box(p, vec2((half_ - body.x) * 0.5, 0.0), vec2(half_, body.y))));)",
         true},
        // All measures are parts of the object's height.
        {"ring",
         {component("aspectRatio", 0, 1, 0, 9999), component("radius", 1, 0.5f, 0, 99),
          component("thickness", 2, 0.1f, 0, 99)},
         R"(
    vec2 p = (e.uv - 0.5) * vec2(e.p0.x, 1.0);
    return e.color * (1.0 - smoothstep(0.0, max(e.p0.z * 0.5, 1e-4), abs(length(p) - e.p0.y)));)"},
    });
}

}  // namespace lib::shaders
