#pragma once

#include <epoxy/gl.h>

namespace platform {

// Counts the graphics contexts made so far; 0 while there is none. What was made for an earlier one is gone.
int graphicsGeneration();

// A texture to draw into; its first row is the top.
struct RenderTarget {
    GLuint framebuffer = 0;
    int width = 0;
    int height = 0;
    GLuint depth = 0;  // with the stencil: as large as the picture, and made when something needs it
};

}  // namespace platform
