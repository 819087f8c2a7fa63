#pragma once

#include <functional>

#include "platform/drawing/effect.h"
#include "platform/drawing/graphics.h"

namespace platform {

constexpr int texturesAtOnce = 8;

// What the graphics side gets for every box; the shaders read it as eleven vec4.
struct Instance {
    float axes[4];      // the box's two edges on the target
    float place[4];     // its upper left corner there; width and height in own units
    float color[4];     // premultiplied
    float uvAxes[4];    // the same for the texture
    float uvPlace[4];   // ... and the two textures' numbers, -1 = none
    float info[4];      // 1 / texture size, width of a pixel in own units
    float slots[5][4];
};

// Triangles are given by corners on the target instead.
struct MeshCorner {
    float x, y, w;
    float u, v, texture;
    float color[4];
};

struct Program {
    GLuint handle = 0;
    GLint time = -1;
    GLint isMesh = -1;
};

// The program of an effect for so many textures, made when it is first needed; nullptr = no effect. One that does not
// compile is logged and shows as no effect.
// The driver of a processor compiles it anew for every kind of call, and keeps only the first for the next start of the
// game. So each kind has a program of its own there.
const Program& programFor(const EffectDefinition* effect, int textureCount, int kind);

// What is drawn here leaves its programs where the driver keeps them on the disk, and none in memory.
void drawForTheDriver(const std::function<void()>& draw);

bool isDrawnByProcessor();  // there is no graphics card

// Effects of the platform itself, beneath the shapes.
const EffectDefinition& roundBoxEffect();
const EffectDefinition& maskEffect();

}  // namespace platform
