#include "platform/dialogs/alert.h"
#include "platform/program/window_events.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>
#include <string>

#include "platform/drawing/renderer.h"
#include "platform/input/touch_input.h"
#include "platform/program/events.h"
#include "platform/program/loop.h"

namespace platform {

namespace {

constexpr double scrollUnitsPerNotch = 10;

// The window speaks of its own points, the screen of pixels.
Point contentPoint(SDL_Window* window, double x, double y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return screen().toContent(x * screen().pixelWidth / std::max(width, 1),
                              y * screen().pixelHeight / std::max(height, 1));
}

MouseEvent mouseEvent(SDL_Window* window) {
    int x = 0, y = 0;
    Uint32 buttons = SDL_GetMouseState(&x, &y);
    Point at = contentPoint(window, x, y);
    MouseEvent event;
    event.x = at.x;
    event.y = at.y;
    event.isPrimaryButtonDown = buttons & SDL_BUTTON_LMASK;
    event.isSecondaryButtonDown = buttons & SDL_BUTTON_RMASK;
    return event;
}

void tellMouse(SDL_Window* window, double scrollX = 0, double scrollY = 0) {
    if (isAlertShown()) return;  // it has the screen to itself
    MouseEvent event = mouseEvent(window);
    event.scrollX = scrollX;
    event.scrollY = scrollY;
    programEvents().dispatch(event);
}

void mouseTouch(SDL_Window* window, TouchPhase phase, int x, int y) {
    Point at = contentPoint(window, x, y);
    if (phase == TouchPhase::moved) touchInput().follow(mouseFinger, at.x, at.y);
    else touchInput().finger(phase, mouseFinger, at.x, at.y);
}

void finger(TouchPhase phase, const SDL_TouchFingerEvent& touch) {
    Point at = screen().toContent(touch.x * screen().pixelWidth, touch.y * screen().pixelHeight);
    TouchId id = touch.fingerId + mouseFinger + 1;
    if (phase == TouchPhase::moved) touchInput().follow(id, at.x, at.y);
    else touchInput().finger(phase, id, at.x, at.y);
}

void key(const SDL_KeyboardEvent& event) {
    KeyEvent key;
    key.keyName = SDL_GetKeyName(event.keysym.sym);
    std::transform(key.keyName.begin(), key.keyName.end(), key.keyName.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    key.isDown = event.type == SDL_KEYDOWN;
    key.isCtrlDown = event.keysym.mod & KMOD_CTRL;
    key.isCommandDown = event.keysym.mod & KMOD_GUI;
    key.isShiftDown = event.keysym.mod & KMOD_SHIFT;
    programEvents().dispatch(key);
}

void tellSystem(SystemEvent::Type type) {
    SystemEvent event{type, {}};
    programEvents().dispatchToAll(event);
}

void windowChanged(const SDL_WindowEvent& event, SDL_Window* window) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: {
            int width = 0, height = 0;
            SDL_GL_GetDrawableSize(window, &width, &height);
            loop().resize(width, height);
            break;
        }
        case SDL_WINDOWEVENT_MINIMIZED:
            touchInput().cancelAll();
            tellSystem(SystemEvent::Type::suspend);
            break;
        case SDL_WINDOWEVENT_RESTORED:
            renderer().drawWhole();
            tellSystem(SystemEvent::Type::resume);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST: touchInput().cancelAll(); break;
        case SDL_WINDOWEVENT_EXPOSED: renderer().drawWhole(); break;
    }
}

}  // namespace

void handleWindowEvent(const SDL_Event& event, SDL_Window* window) {
    switch (event.type) {
        case SDL_QUIT: loop().quit(); break;
        case SDL_WINDOWEVENT: windowChanged(event.window, window); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: key(event.key); break;
        case SDL_TEXTINPUT: {
            TextInputEvent typed{event.text.text};
            programEvents().dispatch(typed);
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                mouseTouch(window, event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::began : TouchPhase::ended,
                           event.button.x, event.button.y);
            tellMouse(window);
            break;
        case SDL_MOUSEMOTION:
            mouseTouch(window, TouchPhase::moved, event.motion.x, event.motion.y);
            tellMouse(window);
            break;
        case SDL_MOUSEWHEEL:
            tellMouse(window, event.wheel.preciseX * scrollUnitsPerNotch, -event.wheel.preciseY * scrollUnitsPerNotch);
            break;
        case SDL_FINGERDOWN: finger(TouchPhase::began, event.tfinger); break;
        case SDL_FINGERMOTION: finger(TouchPhase::moved, event.tfinger); break;
        case SDL_FINGERUP: finger(TouchPhase::ended, event.tfinger); break;
    }
}

}  // namespace platform
