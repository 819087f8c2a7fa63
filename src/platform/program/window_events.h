#pragma once

union SDL_Event;
struct SDL_Window;

namespace platform {

// Turns what the window tells into the program's own events: fingers, mouse, keys, sizes, sleep and exit.
void handleWindowEvent(const SDL_Event& event, SDL_Window* window);

}  // namespace platform
