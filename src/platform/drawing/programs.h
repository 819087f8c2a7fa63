#pragma once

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
    bool repeats = false;  // its textures repeat, however they were loaded
};

// The program of an effect for so many textures, made when it is first needed; nullptr = no effect. One that does not
// compile is logged and shows as no effect.
const Program& programFor(const EffectDefinition* effect, int textureCount);

bool isDrawnByProcessor();  // there is no graphics card

// Effects of the platform itself, beneath the shapes.
const EffectDefinition& roundBoxEffect();
const EffectDefinition& maskEffect();

}  // namespace platform
