#include "platform/drawing/graphics_context.h"

#include <SDL.h>
#include <epoxy/egl.h>

#include "platform/drawing/graphics.h"

namespace platform {

namespace {

int generation = 0;
bool isAlive = false;
SDL_GLContext windowContext = nullptr;
EGLDisplay display = EGL_NO_DISPLAY;
EGLContext context = EGL_NO_CONTEXT;
EGLSurface surface = EGL_NO_SURFACE;

bool begin() {
    isAlive = true;
    ++generation;
    return true;
}

// Without a display server first, then whatever the machine takes for its default.
EGLDisplay openDisplay() {
    if (epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) {
        EGLDisplay bare = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (bare != EGL_NO_DISPLAY && eglInitialize(bare, nullptr, nullptr)) return bare;
    }
    EGLDisplay usual = eglGetDisplay(EGL_DEFAULT_DISPLAY);
    return usual != EGL_NO_DISPLAY && eglInitialize(usual, nullptr, nullptr) ? usual : EGL_NO_DISPLAY;
}

}  // namespace

int graphicsGeneration() { return isAlive ? generation : 0; }

bool makeWindowContext(SDL_Window* window) {
    endContext();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    windowContext = SDL_GL_CreateContext(window);
    if (!windowContext) return false;
    SDL_GL_SetSwapInterval(1);
    return begin();
}

bool makeWindowlessContext() {
    if (context != EGL_NO_CONTEXT) return true;
    endContext();
    display = openDisplay();
    if (display == EGL_NO_DISPLAY || !eglBindAPI(EGL_OPENGL_ES_API)) return false;
    const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint found = 0;
    if (!eglChooseConfig(display, wanted, &config, 1, &found) || !found) return false;
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    if (context == EGL_NO_CONTEXT) return false;
    if (!eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
        const EGLint size[] = {EGL_WIDTH, 1, EGL_HEIGHT, 1, EGL_NONE};
        surface = eglCreatePbufferSurface(display, config, size);
        if (surface == EGL_NO_SURFACE || !eglMakeCurrent(display, surface, surface, context)) return false;
    }
    return begin();
}

void endContext() {
    isAlive = false;
    if (windowContext) SDL_GL_DeleteContext(windowContext);
    windowContext = nullptr;
    if (display == EGL_NO_DISPLAY) return;
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (surface != EGL_NO_SURFACE) eglDestroySurface(display, surface);
    if (context != EGL_NO_CONTEXT) eglDestroyContext(display, context);
    eglTerminate(display);
    surface = EGL_NO_SURFACE;
    context = EGL_NO_CONTEXT;
    display = EGL_NO_DISPLAY;
}

}  // namespace platform
