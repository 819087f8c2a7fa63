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
    GLuint texture = 0;
    // The same picture with depth and stencil, which are as large as it is: made when something needs them. All else
    // stays with the plain one, for which its program was compiled.
    GLuint deepFramebuffer = 0, depth = 0;
};

}  // namespace platform
