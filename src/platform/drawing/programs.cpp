#include "platform/drawing/programs.h"

#include "platform/program/log.h"

namespace platform {

namespace {

const char* const vertexSource = R"(#version 300 es
precision highp float;
layout(location = 0) in vec4 axes;
layout(location = 1) in vec4 place;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 uvAxes;
layout(location = 4) in vec4 uvPlace;
layout(location = 5) in vec4 info;
layout(location = 6) in vec4 slot0;
layout(location = 7) in vec4 slot1;
layout(location = 8) in vec4 slot2;
layout(location = 9) in vec4 slot3;
layout(location = 10) in vec4 slot4;
layout(location = 11) in vec3 meshCorner;
layout(location = 12) in vec3 meshUv;
layout(location = 13) in vec4 meshColor;
uniform bool isMesh;

out vec2 uvAt;
out vec4 colorAt;
flat out vec4 p0, p1, p2, p3, p4, measures;  // measures: texel size, pixel size
flat out vec2 size;
flat out ivec2 textures;

void main() {
    measures = vec4(info.xyz, 0.0);
    size = place.zw;
    p0 = slot0; p1 = slot1; p2 = slot2; p3 = slot3; p4 = slot4;
    textures = ivec2(uvPlace.zw);
    if (isMesh) {
        gl_Position = vec4(meshCorner.xy, 0.0, meshCorner.z);
        uvAt = meshUv.xy;
        colorAt = meshColor;
        textures.x = int(meshUv.z);
        return;
    }
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(place.xy + corner.x * axes.xy + corner.y * axes.zw, 0.0, 1.0);
    uvAt = uvPlace.xy + corner.x * uvAxes.xy + corner.y * uvAxes.zw;
    colorAt = tint;
}
)";

const char* const commonSource = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
in vec2 uvAt;
in vec4 colorAt;
flat in ivec2 textures;
uniform sampler2D t0, t1, t2, t3, t4, t5, t6, t7;
out vec4 answer;
)";

const char* const plainMain = R"(
void main() { answer = colorAt * textureNumber(textures.x, uvAt); }
)";

const char* const effectPrelude = R"(
flat in vec4 p0, p1, p2, p3, p4, measures;
flat in vec2 size;
uniform float time;

struct EffectInput {
    vec2 uv;
    vec4 p0, p1, p2, p3;
    vec4 color;
    vec2 texel, size;
    float pixel, time;
};
vec4 paint(EffectInput e, vec2 uv) { return textureNumber(textures.x, uv); }
vec4 paint2(EffectInput e, vec2 uv) { return textureNumber(textures.y, uv); }
vec4 paintClamped(EffectInput e, vec2 uv) {
    return textureNumber(textures.x, clamp(uv, e.texel * 0.5, 1.0 - e.texel * 0.5));
}
vec4 firstPass;
vec4 firstPassAt(EffectInput e, vec2 uv) { return firstPass; }
)";

// The second function's paint() is the first one's answer.
const char* const secondPass = R"(
#define paint firstPassAt
#define paintClamped firstPassAt
)";

std::string textureSource(int count) {
    std::string source = "vec4 textureNumber(int number, vec2 uv) {\n";
    for (int i = 0; i < count; ++i)
        source += "    if (number == " + std::to_string(i) + ") return texture(t" + std::to_string(i) + ", uv);\n";
    return source + "    return vec4(1.0);\n}\n";
}

GLuint compile(GLenum kind, const std::string& source, const std::string& name) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    char report[1000] = "";
    glGetShaderInfoLog(shader, sizeof report, nullptr, report);
    log("The effect " + name + " does not compile: " + report);
    glDeleteShader(shader);
    return 0;
}

std::string fragmentSource(const EffectDefinition* effect, int textureCount) {
    std::string common = commonSource + textureSource(textureCount);
    if (!effect) return common + plainMain;
    const std::string& function = effect->function.empty() ? effect->name : effect->function;
    std::string source = common + effectPrelude + effect->fragment + "\n";
    std::string main = R"(
void main() {
    EffectInput e = EffectInput(uvAt, p0, p1, p2, p3, colorAt, measures.xy, size, measures.z, time);
    answer = )" + function + "(e);\n";
    if (const auto* after = effect->then.empty() ? nullptr : effects().find(effect->then)) {
        source += secondPass + after->fragment + "\n";
        main += R"(
    firstPass = answer;
    e.p0 = p4;
    e.color = vec4(1.0);
    answer = )" + after->function + "(e);\n";
    }
    return source + main + "}\n";
}

bool build(Program& program, const EffectDefinition* effect, int textureCount) {
    std::string name = effect ? effect->name : "(none)";
    GLuint vertex = compile(GL_VERTEX_SHADER, vertexSource, name);
    GLuint fragment = compile(GL_FRAGMENT_SHADER, fragmentSource(effect, textureCount), name);
    if (!vertex || !fragment) return false;
    GLuint handle = glCreateProgram();
    glAttachShader(handle, vertex);
    glAttachShader(handle, fragment);
    glLinkProgram(handle);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint fine = 0;
    glGetProgramiv(handle, GL_LINK_STATUS, &fine);
    if (!fine) {
        char report[1000] = "";
        glGetProgramInfoLog(handle, sizeof report, nullptr, report);
        log("The effect " + name + " does not link: " + report);
        glDeleteProgram(handle);
        return false;
    }
    program.handle = handle;
    program.time = glGetUniformLocation(handle, "time");
    program.isMesh = glGetUniformLocation(handle, "isMesh");
    glUseProgram(handle);
    for (int i = 0; i < texturesAtOnce; ++i)
        glUniform1i(glGetUniformLocation(handle, ("t" + std::to_string(i)).c_str()), i);
    return true;
}

}  // namespace

bool isDrawnByProcessor() {
    static const bool answer = [] {
        std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        return name.find("llvmpipe") != std::string::npos || name.find("softpipe") != std::string::npos;
    }();
    return answer;
}

namespace {

// Of this context, by effect, count of textures and kind of call.
std::map<std::tuple<const EffectDefinition*, int, int>, Program>& programs() {
    static std::map<std::tuple<const EffectDefinition*, int, int>, Program> all;
    static int generation = 0;
    if (std::exchange(generation, graphicsGeneration()) != graphicsGeneration()) all.clear();
    return all;
}

}  // namespace

const Program& programFor(const EffectDefinition* effect, int textureCount, int kind) {
    if (!isDrawnByProcessor()) textureCount = texturesAtOnce, kind = 0;
    auto [entry, isNew] = programs().try_emplace({effect, textureCount, kind});
    Program& program = entry->second;
    if (isNew && !build(program, effect, textureCount) && effect) program = programFor(nullptr, textureCount, kind);
    return program;
}

void drawForTheDriver(const std::function<void()>& draw) {
    auto kept = std::exchange(programs(), {});
    draw();
    glUseProgram(0);
    for (const auto& [call, program] : programs()) glDeleteProgram(program.handle);
    programs() = std::move(kept);
}

// p0 = how far the drawn box reaches beyond the shape, the corners' radius, the edge's width; p1 = the edge's colour;
// p2, p3 = how the texture lies over the shape.
const EffectDefinition& roundBoxEffect() {
    static const EffectDefinition effect{"platform", "roundBox", {}, R"(
vec4 roundBox(EffectInput e) {
    vec2 shape = max(e.size - 2.0 * e.p0.x, vec2(1e-6));
    vec2 p = (e.uv - 0.5) * e.size;
    vec2 at = p / shape + 0.5;
    vec4 inner = e.color * paint(e, e.p3.xy + at.x * e.p2.xy + at.y * e.p2.zw);
    float radius = min(e.p0.y, min(shape.x, shape.y) * 0.5);
    vec2 q = abs(p) - shape * 0.5 + radius;
    float d = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
    inner *= clamp(0.5 - d / e.pixel, 0.0, 1.0);
    if (e.p0.z <= 0.0) return inner;
    vec4 edge = e.p1 * clamp(0.5 + (e.p0.z * 0.5 - abs(d)) / e.pixel, 0.0, 1.0);
    return edge + inner * (1.0 - edge.a);
}
)", {}, "roundBox"};
    return effect;
}

// The first texture is the mask, the second what was drawn beneath it, pixel for pixel. p0 = 1 / target size.
const EffectDefinition& maskEffect() {
    static const EffectDefinition effect{"platform", "maskedLayer", {}, R"(
vec4 maskedLayer(EffectInput e) {
    return paintClamped(e, e.uv).a * paint2(e, gl_FragCoord.xy * e.p0.xy);
}
)", {}, "maskedLayer"};
    return effect;
}

}  // namespace platform
