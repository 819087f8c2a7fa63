#include <algorithm>

#include "platform/drawing/painter.h"
#include "platform/drawing/picture_file.h"
#include "platform/drawing/texture.h"
#include "platform/drawing/texture_pixels.h"
#include "platform/files/files.h"
#include "platform/program/loop.h"

namespace platform {

namespace {

constexpr double largestSide = 8192;

int pixelsFor(double units, int wanted, double perUnit) {
    return static_cast<int>(std::clamp(wanted > 0 ? wanted : std::ceil(units * perUnit), 1.0, largestSide));
}

}  // namespace

struct Canvas::State {
    Ref<Group> kept = make<Group>();        // what was drawn, for drawing it again
    std::vector<Ref<DisplayObject>> fresh;  // those of them that are not in the picture yet
};

Canvas::Canvas() : state(std::make_unique<State>()) {}
Canvas::~Canvas() = default;

Ref<Canvas> Canvas::create(double width, double height, int pixelWidth, int pixelHeight) {
    if (!(width > 0) || !(height > 0)) return nullptr;
    Ref<Canvas> canvas = Ref<Canvas>::adopt(new Canvas);
    double density = std::min(screen().pixelsPerUnit, 2.0);
    canvas->hold(pixelsFor(width, pixelWidth, density), pixelsFor(height, pixelHeight, density), Wrap::clamp);
    canvas->unitWidth = width;
    canvas->unitHeight = height;
    return canvas;
}

void Canvas::draw(DisplayObject* object) {
    if (!object) return;
    state->kept->insert(object);
    state->fresh.push_back(object);
}

void Canvas::refresh() {
    RenderTarget& target = data->target();
    if (!target.framebuffer) return;
    Painter painter(target, {target.width / unitWidth, 0, 0, target.height / unitHeight, target.width / 2.0,
                             target.height / 2.0});
    Bounds area;
    for (const auto& object : std::exchange(state->fresh, {})) {
        if (object->parent() != state->kept) continue;
        painter.draw(object);
        area.add(object->boundsInParent());
    }
    painter.finish();
    if (area.isEmpty) return data->drawnInto();
    constexpr double rim = 2;  // of soft edges
    data->drawnInto({(area.xMin - rim) / unitWidth + 0.5, (area.yMin - rim) / unitHeight + 0.5,
                     (area.xMax + rim) / unitWidth + 0.5, (area.yMax + rim) / unitHeight + 0.5, false});
}

void Canvas::clear() {
    if (data->target().framebuffer) {
        glBindFramebuffer(GL_FRAMEBUFFER, data->target().framebuffer);
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        data->drawnInto();
    }
}

void Canvas::redraw() {
    clear();
    state->fresh.clear();
    for (int i = 0; i < state->kept->numChildren(); ++i) state->fresh.push_back(state->kept->child(i));
    refresh();
}

void Canvas::discardObjects() {
    state->fresh.clear();
    state->kept->removeChildren();
}

// ---- Capture ----

namespace {

double zoomAbove(const DisplayObject* object) {
    for (const Group* group = object->parent(); group; group = group->parent())
        if (group->viewZoom() > 0) return group->viewZoom();
    return 1;
}

}  // namespace

Ref<Texture> capture(DisplayObject* object, const CaptureOptions& options) {
    if (!object) return nullptr;
    Bounds area{options.area.xMin, options.area.yMin, options.area.xMax, options.area.yMax, false};
    if (area.width() <= 0 || area.height() <= 0) area = object->localMatrix().boxAround(object->localBounds());
    if (area.isEmpty || !(area.width() > 0) || !(area.height() > 0)) return nullptr;
    if (options.pixelWidth <= 0 && options.pixelHeight <= 0)  // whole pixels stay sharp
        area = {std::floor(area.xMin), std::floor(area.yMin), std::ceil(area.xMax), std::ceil(area.yMax), false};

    Ref<Canvas> picture = Canvas::create(area.width(), area.height(), pixelsFor(area.width(), options.pixelWidth, 1),
                                         pixelsFor(area.height(), options.pixelHeight, 1));
    RenderTarget& target = picture->pixels()->target();
    if (!target.framebuffer) return nullptr;
    double across = target.width / area.width(), down = target.height / area.height();
    Matrix toPixels{across, 0, 0, down, -area.xMin * across, -area.yMin * down};
    if (object->parent()) toPixels = toPixels * object->parent()->contentMatrix().inverse();
    Painter painter(target, toPixels, zoomAbove(object));
    painter.draw(object);
    painter.finish();
    picture->pixels()->drawnInto();
    return picture;
}

bool savePng(DisplayObject* object, const std::string& path, Folder folder, const CaptureOptions& options) {
    Ref<Texture> picture = capture(object, options);
    if (!picture) return false;
    std::string png = encodePng(readBack(*picture->pixels()));
    if (png.empty() || !files::save(path, png, folder)) return false;
    Texture::forget(path, folder);
    return true;
}

std::vector<std::uint8_t> readPixels(Texture* texture) {
    if (!texture) return {};
    if (!texture->pixels()->waiting.empty()) {
        auto rgba = texture->pixels()->waiting;
        unpremultiply(rgba);
        return rgba;
    }
    auto rgba = readBack(*texture->pixels()).rgba;
    unpremultiply(rgba);
    return rgba;
}

}  // namespace platform
