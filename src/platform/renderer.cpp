#include "platform/renderer.h"

#include <SDL.h>

#include <fstream>

#include "platform/drawing/draw_list.h"
#include "platform/drawing/graphics_context.h"
#include "platform/drawing/picture_file.h"
#include "platform/drawing/texture_pixels.h"
#include "platform/loop.h"
#include "platform/painter.h"

namespace platform {

struct Renderer::OffScreen : Texture::Pixels {
    OffScreen(int width, int height) : Pixels(width, height, Wrap::clamp) { isSmoothWhenSmall = false; }
};

Renderer& renderer() {
    static auto* single = new Renderer;
    return *single;
}

bool Renderer::startOnWindow(SDL_Window* shownOn) {
    if (!makeWindowContext(shownOn)) return false;
    window = shownOn;
    offScreen = nullptr;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return true;
}

bool Renderer::startOffScreen(int pixelWidth, int pixelHeight) {
    if (!makeWindowlessContext()) return false;
    window = nullptr;
    setSize(pixelWidth, pixelHeight);
    return offScreen->target().framebuffer != 0;
}

void Renderer::end() {
    offScreen = nullptr;
    window = nullptr;
    endContext();
}

void Renderer::setSize(int pixelWidth, int pixelHeight) {
    width = std::max(pixelWidth, 1);
    height = std::max(pixelHeight, 1);
    if (!window) offScreen = std::make_shared<OffScreen>(width, height);
}

void Renderer::draw(Group* root) {
    if (!graphicsGeneration()) return;
    takeDrawFigures();
    RenderTarget target = window ? RenderTarget{0, width, height, true} : offScreen->target();
    const Screen& s = screen();
    double scale = s.pixelsPerUnit;
    Painter painter(target, {scale, 0, 0, scale, s.pixelX - s.originX * scale, s.pixelY - s.originY * scale});
    painter.clip({s.originX, s.originY, s.originX + s.actualWidth, s.originY + s.actualHeight, false});
    painter.draw(root);

    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    painter.finish();
    auto [calls, instances] = takeDrawFigures();
    figures = {calls, instances};
}

void Renderer::present() {
    if (window) SDL_GL_SwapWindow(window);
}

bool Renderer::savePicture(const std::string& file) {
    if (!graphicsGeneration()) return false;
    Picture picture{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4)};
    glBindFramebuffer(GL_FRAMEBUFFER, window ? 0 : offScreen->target().framebuffer);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.rgba.data());
    std::size_t row = static_cast<std::size_t>(width) * 4;
    for (int y = 0; window && y < height / 2; ++y)
        std::swap_ranges(picture.rgba.begin() + row * y, picture.rgba.begin() + row * (y + 1),
                         picture.rgba.begin() + row * (height - 1 - y));
    for (std::size_t i = 3; i < picture.rgba.size(); i += 4) picture.rgba[i] = 255;  // a screen is never transparent
    std::string png = encodePng(picture);
    return !png.empty() && std::ofstream(file, std::ios::binary).write(png.data(), png.size()).good();
}

// A program is only finished by the driver when something is drawn with it: a box of one pixel does.
void Renderer::prepareEffects() {
    if (!graphicsGeneration() || isDrawnByProcessor()) return;  // a processor takes long and needs few of them
    Texture::Pixels corner(1, 1, Wrap::clamp);
    DrawList list(corner.target());
    Bounds pixel{0, 0, 1, 1, false};
    Instance instance{{2, 0, 0, 2}, {-1, -1, 1, 1}};
    auto prepare = [&](const EffectDefinition* effect) {
        list.add({effect, Blend::normal, {0, 0, 1, 1, 0}}, nullptr, nullptr, pixel, instance);
    };
    prepare(nullptr);
    prepare(&roundBoxEffect());
    for (const EffectDefinition* effect : effects().all()) prepare(effect);
    list.send();
}

}  // namespace platform
