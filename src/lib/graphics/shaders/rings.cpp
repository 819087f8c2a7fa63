#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

// own.x is half the wall's thickness, own.y half the gap's width, both as parts of half the body's width.
void defineRings() {
    auto ring = [](float thickness, float gap) { return parameter("ring", {thickness, gap}); };
    auto plain = ring(0.125f, 0.8f), withGap = ring(0.125f, 0.25f);
    const char* const full = "wall(p, vec2(0.0), body.x - 2.0, own.x * body.x)";
    define(std::vector<Shape>{
        {"circle_ring", full, plain},
        {"rainbow_ring", full, plain, outline({3}), "rainbow"},
        // Pipes stay open where they leave the body; the others are closed by their outline.
        {"quarter_circle_pipe", "wall(p, vec2(body.x, -body.y), 2.0 * body.x, own.x * body.x)", plain, outline({3}),
         "textured", true},
        {"quarter_circle_ring", R"(
    float ring = wall(p, vec2(body.x, -body.y), 2.0 * body.x - 2.0, own.x * body.x);
    return max(ring, max(inset - body.y - p.y, p.x + inset - body.x));)",
         plain},
        {"half_circle_pipe", "wall(p, vec2(0.0, -body.y), body.x, own.x * body.x)", plain, outline({3}),
         "textured", true},
        {"half_circle_ring",
         "max(wall(p, vec2(0.0, 2.0 - body.y), body.x - 2.0, own.x * body.x), inset - body.y - p.y)", plain},
        {"launcher_shell", R"(
    float gap = box(p, vec2(0.0, 0.5 * body.x), vec2(own.y * body.x + 2.0, 0.75 * body.y));
    return max(wall(p, vec2(0.0), body.x - 2.0, own.x * body.x), -gap);)",
         withGap},
        {"organizer_shell",
         "max(wall(p, vec2(0.0), body.x - 2.0, own.x * body.x), own.y * body.x + 2.0 - abs(p.x))", withGap},
    });
}

}  // namespace lib::shaders
