#include "platform/drawing/renderer.h"

#include <SDL.h>

#include <fstream>

#include "platform/drawing/draw_list.h"
#include "platform/drawing/graphics_context.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/picture_file.h"
#include "platform/drawing/picture_memory.h"
#include "platform/drawing/texture_pixels.h"
#include "platform/program/loop.h"

namespace platform {

struct Renderer::Picture : Texture::Pixels {
    Picture(int width, int height) : Pixels(width, height, Wrap::clamp) { isSmoothWhenSmall = false; }
    PictureMemory memory;
    bool needsAll = true;  // not only what differs
};

Renderer& renderer() {
    static auto* single = new Renderer;
    return *single;
}

bool Renderer::startOnWindow(SDL_Window* shownOn) {
    if (!makeWindowContext(shownOn)) return false;
    window = shownOn;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    setSize(width, height);
    return picture->target().framebuffer != 0;
}

bool Renderer::startOffScreen(int pixelWidth, int pixelHeight) {
    if (!makeWindowlessContext()) return false;
    window = nullptr;
    setSize(pixelWidth, pixelHeight);
    return picture->target().framebuffer != 0;
}

void Renderer::end() {
    picture = nullptr;
    window = nullptr;
    endContext();
}

void Renderer::setSize(int pixelWidth, int pixelHeight) {
    picture = std::make_shared<Picture>(std::max(pixelWidth, 1), std::max(pixelHeight, 1));
}

void Renderer::draw(Group* root) {
    if (!graphicsGeneration() || !picture) return;
    const RenderTarget& target = picture->target();
    if (!target.framebuffer) return;
    takeDrawFigures();
    figures = {};
    const Screen& s = screen();
    Painter painter(target, s.toPixels(), 1, &picture->memory);
    painter.clip({s.originX, s.originY, s.originX + s.actualWidth, s.originY + s.actualHeight, false});
    painter.draw(root);

    PixelBox changed = picture->memory.takeChanges();
    if (std::exchange(picture->needsAll, false)) changed = {0, 0, target.width, target.height};
    if (changed.isEmpty()) return;
    const int width = changed.right - changed.left, height = changed.bottom - changed.top;
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glEnable(GL_SCISSOR_TEST);
    glScissor(changed.left, changed.top, width, height);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    painter.finish(changed);
    glDisable(GL_SCISSOR_TEST);
    isNew = true;
    auto [calls, instances] = takeDrawFigures();
    figures = {calls, instances, width * height};
}

void Renderer::drawWhole() {
    if (picture) picture->needsAll = true;
}

void Renderer::present() {
    if (!std::exchange(isNew, false)) return;
    if (!window || !picture) {
        if (graphicsGeneration()) glFinish();  // a window does it; else frames pile up until somebody looks at one
        return;
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture->target().framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // A window counts its rows from below.
    glBlitFramebuffer(0, 0, picture->width, picture->height, 0, picture->height, picture->width, 0, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    SDL_GL_SwapWindow(window);
}

bool Renderer::savePicture(const std::string& file) {
    if (!graphicsGeneration() || !picture) return false;
    auto shown = readBack(*picture);
    for (std::size_t i = 3; i < shown.rgba.size(); i += 4) shown.rgba[i] = 255;  // a screen is never transparent
    std::string png = encodePng(shown);
    return !png.empty() && std::ofstream(file, std::ios::binary).write(png.data(), png.size()).good();
}

namespace {

// A program is only finished by the driver when something is drawn with it: a box of one pixel does.
void drawOnePixel(const std::vector<const EffectDefinition*>& effects, Texture* texture) {
    Texture::Pixels corner(1, 1, Wrap::clamp);
    DrawList list(corner.target());
    for (const EffectDefinition* effect : effects)
        list.add({effect, Blend::normal, {0, 0, 1, 1, 0}}, texture, nullptr, {0, 0, 1, 1, false},
                 Instance{{2, 0, 0, 2}, {-1, -1, 1, 1}});
    list.send();
}

}  // namespace

void Renderer::prepareEffects() {
    if (!graphicsGeneration() || isDrawnByProcessor()) return;  // a processor takes long and needs few of them
    std::vector<const EffectDefinition*> all = effects().all();
    all.insert(all.begin(), {nullptr, &roundBoxEffect()});
    drawOnePixel(all, nullptr);
}

void Renderer::prepareEffect(const EffectDefinition& effect) {
    static std::set<std::pair<const EffectDefinition*, int>> ready;
    if (!graphicsGeneration() || !ready.insert({&effect, graphicsGeneration()}).second) return;
    const std::uint8_t white[] = {255, 255, 255, 255};
    drawOnePixel({&effect}, Texture::fromPixels(1, 1, white));
}

}  // namespace platform
