#include "pomi_services/common/shaders/shader.h"

#include "lib/screen.h"
#include "platform/drawing/effect.h"

namespace pomi_services::shader {

namespace {

// A textured, tinted plate with a line along its edge. All lengths are measured in half-widths of the object.
platform::EffectDefinition roundedRect() {
    return {.name = "rounded_rect",
            .parameters = {{"wh_tiling", 0, 0, 4, {1, 1, 1, 1}},  // its size, and how often the texture repeats
                           {"fillColor", 1, 0, 4, {1, 1, 1, 1}},
                           {"strokeColor", 2, 0, 4, {0.2f, 0.2f, 0.2f, 1}},
                           {"stroke_corner", 3, 0, 2, {3, 0}}},  // the line's width, and twice the corner's radius
            .fragment = "const float rounded_rect_pixel = " + std::to_string(lib::screen::IPAD_SCALE) + ";\n" + R"(
vec4 rounded_rect(EffectInput e) {
    vec2 size = max(e.p0.xy, vec2(1e-3));
    vec4 inside = paint(e, e.uv * e.p0.zw) * vec4(e.p1.rgb * e.p1.a, e.p1.a) * e.color;
    vec4 stroke = vec4(e.p2.rgb * e.p2.a, e.p2.a) * e.color.a;

    float high = size.y / size.x, line = e.p3.x / size.x, corner = e.p3.y / size.x;
    float soft = 2.0 * rounded_rect_pixel / size.x, inset = line + 2.0 * soft;
    vec2 p = (2.0 * e.uv - 1.0) * vec2(1.0, high);
    vec2 q = abs(p) - (vec2(1.0, high) - inset - corner);
    float edge = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - corner;
    vec4 plate = inside * (1.0 - smoothstep(-soft, soft, edge));
    return mix(plate, stroke, 1.0 - smoothstep(-soft, soft, abs(edge) - line));
})"};
}

std::string define(platform::EffectDefinition effect) {
    std::string name = effect.category + ".custom." + effect.name;
    platform::effects().define(std::move(effect));
    return name;
}

}  // namespace

const std::map<std::string, std::string>& filters() {
    static const std::map<std::string, std::string> all{{"rounded_rect", define(roundedRect())}};
    return all;
}

const std::map<std::string, std::string>& composites() {
    static const std::map<std::string, std::string> none;
    return none;
}

}  // namespace pomi_services::shader
