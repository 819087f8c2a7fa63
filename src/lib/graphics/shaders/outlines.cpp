#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

// These work on the alpha of a picture, mostly a canvas with something drawn into it and a margin around.
void defineOutlines() {
    // 1 over the view's zoom: nobody sets it.
    auto screen = [](int slot, int at) {
        EffectParameter made{"screen", slot, at, 1, {1}};
        made.zoomed = 0;
        return made;
    };

    EffectParameter color = parameter("color", {0, 0, 0, 0.2f});
    color.min = 0;
    color.max = 1;

    // How much the alpha changes around a place.
    const std::string change = R"(
float NAME_change(EffectInput e, vec2 far) {
    float least = paintClamped(e, e.uv).a, most = least;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            float a = paintClamped(e, e.uv + vec2(float(x), float(y)) * far).a;
            least = min(least, a);
            most = max(most, a);
        }
    return most - least;
}
)";
    auto changeFor = [&](const char* name) {
        std::string source = change;
        return source.replace(source.find("NAME"), 4, name);
    };

    define(std::vector<Drawing>{
        // x and y are half the line's width in the picture's pixels.
        {"outline",
         {component("x", 0, 1, 0, 10000), component("y", 1, 1, 0, 10000), screen(0, 2), color},
         "ink(e.p1) * outline_change(e, min(e.p0.xy * e.p0.z, 16.0) * e.texel) * e.color", true,
         changeFor("outline")},
        // Two colours take turns, a second each. wh is the picture's size; outlineWidth.z makes faint edges stronger.
        {"blinked_outline",
         {parameter("outlineWidth", {1, 1, 1}, 0), screen(0, 3), parameter("color1", {0, 0, 0, 0.2f}),
          parameter("color2", {1, 1, 1, 0.2f}, 2), parameter("wh", {1, 1}, 3)},
         R"(
    vec4 color = mod(floor(e.time), 2.0) < 0.5 ? e.p2 : e.p1;
    float strength = blinked_outline_change(e, e.p0.xy * e.p0.w / max(e.p3.xy, vec2(1e-3)));
    return ink(color) * strength * e.p0.z * e.color;)",
         true, changeFor("blinked_outline")},
        // A black shadow of the picture, blurred in one direction.
        {"fast_blur",
         {component("widthOffset", 0, 1, 0, 1000), component("heightOffset", 1, 1, 0, 1000), component("grey", 2, 0.3f, 0, 1)},
         R"(
    vec2 near = e.p0.xy * e.texel * 1.407333, far = e.p0.xy * e.texel * 3.294215;
    float a = 0.204164 * paintClamped(e, e.uv).a
        + 0.304005 * (paintClamped(e, e.uv + near).a + paintClamped(e, e.uv - near).a)
        + 0.093913 * (paintClamped(e, e.uv + far).a + paintClamped(e, e.uv - far).a);
    return vec4(0.0, 0.0, 0.0, e.p0.z * a * e.color.a);)"},
        // The whole picture out of focus, by so many of its pixels.
        {"gaussian_blur", {component("blurSize", 0, 4, 0, 100)}, R"(
    const float weights[3] = float[3](0.204164, 0.304005, 0.093913), ways[3] = float[3](0.0, 0.35, 0.82);
    vec4 sum = vec4(0.0);
    for (int y = -2; y <= 2; ++y)
        for (int x = -2; x <= 2; ++x) {
            vec2 way = vec2(float(sign(x)) * ways[abs(x)], float(sign(y)) * ways[abs(y)]);
            sum += weights[abs(x)] * weights[abs(y)] * paintClamped(e, e.uv + way * e.p0.x * e.texel);
        }
    return sum * e.color;)"},
        {"hurt_bloom", {component("alpha", 0, 1, 0, 1)}, R"(
    vec4 color = paint(e, e.uv);
    return (color + e.p0.x * color.a) * e.color;)"},
        {"shadow", {}, R"(
    vec4 color = paintClamped(e, e.uv);
    float shade = 0.5 * paintClamped(e, e.uv - 8.0 * e.texel).a;
    return (color + vec4(color.a, 0.0, 0.0, shade) * (1.0 - color.a)) * e.color;)"},
        {"colored_outline", {}, "turns(e.time) * paint(e, e.uv).a * e.color", true},
        // A green glow around the edge.
        {"aura", {}, R"(
    vec4 color = paintClamped(e, e.uv);
    vec4 beside = vec4(paintClamped(e, e.uv + vec2(2.0, 0.0) * e.texel).a, paintClamped(e, e.uv - vec2(2.0, 0.0) * e.texel).a,
                       paintClamped(e, e.uv + vec2(0.0, 2.0) * e.texel).a, paintClamped(e, e.uv - vec2(0.0, 2.0) * e.texel).a);
    float least = min(color.a, min(min(beside.x, beside.y), min(beside.z, beside.w)));
    float most = max(color.a, max(max(beside.x, beside.y), max(beside.z, beside.w)));
    return (color + vec4(0.4, 0.7, 0.3, 0.0) * (most - least)) * e.color;)"},
    });
}

}  // namespace lib::shaders
