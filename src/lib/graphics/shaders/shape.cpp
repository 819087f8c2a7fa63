/*
 * Turns rows of Shape and Drawing into shader source and hands each to platform::effects() with
 * its parameters. A Shape becomes two generated functions behind the common text: one gives the
 * distance from p, the other fills the globals own and more, calls measure and passes the distance
 * to the colouring function named by look. A Drawing brings its own body and gets the common text
 * only if it asks for it. The distance functions take nothing but p and read the rest from
 * globals, so measure has to run before them.
 */
#include "lib/graphics/shaders/shape.h"

namespace lib::shaders {

namespace {

// Whatever reads body, rim, inset or soft works only after measure has set them. With a size of
// 100 by 60 and an outline of 3, body is (50, 30), rim 1.5 and inset 3.5, so an edge at inset is
// the middle of the line, and the line spans 2 to 5 units from the body's border. In edged the
// fill ends at d = -rim, where the band begins: covered(d + rim) is added by one and subtracted by
// the other, so their weights sum to covered(d - rim) and no gap shows between them.
const char* const common = R"(
vec2 body;
vec4 own, more;
float rim, inset;
float soft;  // an edge fades out over this distance on either side: one pixel

// Takes the sizes in and answers where we are.
vec2 measure(EffectInput e, vec2 size, float outline) {
    size = max(size, vec2(0.001));
    body = size * 0.5;
    rim = max(outline, 0.0) * 0.5;
    inset = rim + 2.0;
    soft = e.pixel * sqrt(size.x * size.y / (e.size.x * e.size.y));
    return (e.uv - 0.5) * size;
}

// ---- How much of a pixel is covered, and its colour ----

float covered(float d) { return 1.0 - smoothstep(-soft, soft, d); }
// Where an open end is cut off: full up to the body's edge, so that two pipes meet without a gap.
float cut(vec2 p) { return 1.0 - clamp(max(abs(p.x) - body.x, abs(p.y) - body.y) / soft, 0.0, 1.0); }
float band(float d) { return covered(d - rim) - covered(d + rim); }  // nothing when it has no width

vec4 material(EffectInput e) { return paint(e, e.uv * e.p0.zw) * e.color; }
vec4 solid(vec4 color) { return vec4(color.rgb * color.a, color.a); }
// What an outline's colour looks like: its alpha covers what lies beneath, its light is added whole. So the walls of
// a pipe are seen even where a theme's colour is clear.
vec4 ink(vec4 color) { return color; }

// The outline lies over the edge, half in and half out. What is inside it is filled.
vec4 edged(float d, vec4 fill, vec4 outline) { return outline * band(d) + fill * covered(d + rim); }

// Three colours that take turns, a second each.
vec4 turns(float time) {
    float turn = mod(floor(time), 3.0);
    vec3 color = turn < 0.5 ? vec3(0.5, 0.4, 0.4) : turn < 1.5 ? vec3(0.2, 1.0, 0.2) : vec3(0.157, 0.835, 0.835);
    return vec4(color, 1.0) * 0.9;
}

// Where the outline is clear there is a seam: parts of one colour that touch are no lump.
vec4 textured(EffectInput e, float d) {
    vec4 fill = material(e), seam = vec4(vec3(0.043, 0.165, 0.4) * fill.a, fill.a);
    return edged(d, fill, e.p2.a <= 0.01 ? mix(fill, seam, 0.3) : ink(e.p2) * e.color.a);
}
vec4 walled(EffectInput e, float d) { return edged(d, material(e), ink(e.p2) * e.color.a); }
vec4 handle(EffectInput e, float d) { return edged(d, material(e) * solid(e.p1), solid(e.p2) * e.color.a); }

// Red at the top, violet to the right, once round. The outline is a part of it.
vec4 rainbow(EffectInput e, float d) {
    vec2 p = (e.uv - 0.5) * body;
    float hue = atan(p.x, p.y + 1e-6) / 6.2831853 + 0.5;
    vec3 c = clamp(abs(mod(6.0 * hue + vec3(0.0, 4.0, 2.0), 6.0) - 3.0) - 1.0, 0.0, 1.0);
    return vec4(c * c * (3.0 - 2.0 * c), 1.0) * e.color * covered(d - rim);
}

vec4 stroked(EffectInput e, float d) { return e.color * ink(e.p2) * band(d); }

// ---- Distances ----

float box(vec2 p, vec2 middle, vec2 size) {
    vec2 q = abs(p - middle) - size;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0);
}
float roundBox(vec2 p, vec2 size, float radius) { return box(p, vec2(0.0), size - radius) - radius; }

// A ring's wall, by its outer radius and half its thickness, both up to the outline's outer edge.
float wall(vec2 p, vec2 middle, float radius, float thickness) {
    return abs(length(p - middle) - (radius - thickness)) - (thickness - rim);
}

// Along x from -reach to reach, half as high as told at its two ends.
float trapezoid(vec2 p, float reach, float before, float after) {
    p.y = abs(p.y);
    vec2 side = vec2(2.0 * reach, after - before), to = p - vec2(-reach, before);
    vec2 slant = to - side * clamp(dot(to, side) / max(dot(side, side), 1e-6), 0.0, 1.0);
    vec2 end = vec2(abs(p.x) - reach, max(p.y - (p.x < 0.0 ? before : after), 0.0));
    float d = sqrt(min(dot(end, end), dot(slant, slant)));
    return slant.y < 0.0 && end.x < 0.0 ? -d : d;
}

// Polygons, edge by edge: start with farAway, end with polygon.
const vec2 farAway = vec2(1e12, 1.0);
vec2 edge(vec2 found, vec2 p, vec2 a, vec2 b) {
    vec2 side = b - a, to = p - a;
    vec2 away = to - side * clamp(dot(to, side) / max(dot(side, side), 1e-6), 0.0, 1.0);
    bvec3 crossed = bvec3(p.y >= a.y, p.y < b.y, side.x * to.y > side.y * to.x);
    return vec2(min(found.x, dot(away, away)), all(crossed) || !any(crossed) ? -found.y : found.y);
}
float polygon(vec2 found) { return found.y * sqrt(found.x); }

// Bars along the body's edges (at = -1 or 1) or through its middle (0), so thick with their outline.
float upright(vec2 p, float at, float thickness) {
    float c = thickness * 0.5;
    return box(p, vec2(at * (body.x - c - 2.0), 0.0), vec2(c - rim, body.y - inset));
}
float lying(vec2 p, float at, float thickness) {
    float c = thickness * 0.5;
    return box(p, vec2(0.0, at * (body.y - c - 2.0)), vec2(body.x - inset, c - rim));
}

// What a curved face leaves standing: a disc is cut out from a point on the top side to one on the right side. It
// meets one of them square-on, the top where the block is tall, the right side where it is wide.
float curve(vec2 p, vec2 from, vec2 to, bool isTall) {
    vec2 away = max(to - from, 0.5);
    float radius = dot(away, away) * 0.5 / (isTall ? away.x : away.y);
    return radius - length(p - (isTall ? from + vec2(radius, 0.0) : to - vec2(0.0, radius)));
}
)";

// A body without a semicolon is taken as one expression and wrapped, so "length(p)" turns into
// "return length(p);". A semicolon anywhere, even in a shader comment, makes the text pass
// unchanged, and it must then return by itself.
std::string function(const std::string& head, const std::string& body) {
    return head + " {\n" + (body.find(';') == std::string::npos ? "    return " + body + ";" : body) + "\n}\n";
}

}  // namespace

// The first three lie over the same four numbers of slot 0, wh at 0 and 1, tiling at 2 and 3, so a
// caller may set them whole or by halves. The starting size of 1 by 1 matters: define makes a
// shape of that size draw nothing.
std::vector<EffectParameter> parametersOf(const Shape& shape) {
    std::vector<EffectParameter> all{{"wh_tiling", 0, 0, 4, {1, 1, 1, 1}},
                                     {"wh", 0, 0, 2, {1, 1}},
                                     {"tiling", 0, 2, 2, {1, 1}},
                                     parameter("outlineColor", {0.2f, 0.2f, 0.2f, 1}, 2),
                                     shape.width};
    // A shape that leaves own unnamed, as sd_circle does, gets no parameter in slot 1.
    if (!shape.own.name.empty()) all.push_back(shape.own);
    return all;
}

EffectParameter parameter(const std::string& name, std::initializer_list<float> initial, int slot) {
    // Braces refuse the narrowing from size_t to int, hence the cast. The 0 starts the parameter
    // at its slot's first number.
    EffectParameter made{name, slot, 0, static_cast<int>(initial.size())};
    // std::copy checks no bounds, so the list must fit into initial.
    std::copy(initial.begin(), initial.end(), made.initial.begin());
    return made;
}

// The slot is fixed at 0 and only the place in it varies: component("ratio", 3, 1) is read as
// e.p0.w.
EffectParameter component(const std::string& name, int at, float initial) { return {name, 0, at, 1, {initial}}; }

EffectParameter component(const std::string& name, int at, float initial, float min, float max) {
    EffectParameter made = component(name, at, initial);
    made.min = min;
    made.max = max;
    return made;
}

// The parameter starts at its slot's first number, so zoomed is also the place within e.p3, which
// define relies on.
EffectParameter outline(std::initializer_list<float> initial, int width, const std::string& name) {
    EffectParameter made = parameter(name, initial, 3);
    made.zoomed = width;
    return made;
}

void define(const std::vector<Shape>& shapes) {
    for (const Shape& shape : shapes) {
        std::string distance = shape.name + "_distance";
        // A zoomed of 0 gives "x", and measure is called with e.p3.x. It must lie from 0 to 3
        // here.
        std::string width(1, "xyzw"[shape.width.zoomed]);
        // own and more are assigned before the distance is called, since it sees them only as
        // globals. The size test needs both sides to be at most 1, so a body of 1 by 50 is still
        // drawn.
        std::string body = "    if (max(e.p0.x, e.p0.y) <= 1.0) return vec4(0.0);\n"  // nobody told the size
                           "    own = e.p1;\n    more = e.p3;\n    vec2 p = measure(e, e.p0.xy, e.p3." + width +
                           ");\n    return " + shape.look + "(e, " + distance + "(p))" +
                           (shape.isOpen ? " * cut(p);" : ";");
        // GLSL wants a function declared before its call, hence common, then the distance, then
        // the colour. The shape's name begins both function names, so it must be a valid
        // identifier.
        std::string source = common + function("float " + distance + "(vec2 p)", shape.distance) +
                             function("vec4 " + shape.name + "_color(EffectInput e)", body);
        // The entry name has to match the colour function generated above. The last true stands
        // where a Drawing passes hasRim.
        platform::effects().define(
            {"filter", shape.name, parametersOf(shape), source, "", shape.name + "_color", true});
    }
}

// Unlike a Shape, a Drawing gets no size test and no call of measure, so a body that uses covered
// or band must call measure first. The helpers stand between common and the body: they can call
// the one and be called by the other.
void define(const std::vector<Drawing>& drawings) {
    for (const Drawing& drawing : drawings)
        platform::effects().define({drawing.category, drawing.name, drawing.parameters,
                                    (drawing.usesShapes ? common : "") + drawing.helpers +
                                        function("vec4 " + drawing.name + "_color(EffectInput e)", drawing.body),
                                    "", drawing.name + "_color", drawing.hasRim, drawing.coversOnce});
}

}  // namespace lib::shaders
