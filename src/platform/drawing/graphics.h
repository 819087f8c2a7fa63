#pragma once

#include <epoxy/gl.h>

namespace platform {

// Counts the graphics contexts made so far; 0 while there is none. What was made for an earlier one is gone.
int graphicsGeneration();

// Somewhere to draw: the window (framebuffer 0, upside down as OpenGL has it) or a texture, whose first row is the top.
struct RenderTarget {
    GLuint framebuffer = 0;
    int width = 0;
    int height = 0;
    bool isUpsideDown = false;
};

}  // namespace platform
