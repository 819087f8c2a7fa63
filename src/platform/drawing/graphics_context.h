#pragma once

struct SDL_Window;

namespace platform {

// The one OpenGL ES 3 context: of a window, or of none at all. Both answer false when the machine has no such thing.
bool makeWindowContext(SDL_Window* window);
bool makeWindowlessContext();
void endContext();

}  // namespace platform
