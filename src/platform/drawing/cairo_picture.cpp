#include "platform/drawing/cairo_picture.h"

#include <cmath>

#include "platform/drawing/texture_pixels.h"

namespace platform {

// Cairo holds blue, green, red, alpha.
std::vector<std::uint8_t> toRgba(cairo_surface_t* surface, int width, int height) {
    cairo_surface_flush(surface);
    std::vector<std::uint8_t> rgba(static_cast<std::size_t>(width) * height * 4);
    const unsigned char* from = cairo_image_surface_get_data(surface);
    int pitch = cairo_image_surface_get_stride(surface);
    std::uint8_t* to = rgba.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, to += 4) {
            std::uint32_t pixel = reinterpret_cast<const std::uint32_t*>(from + static_cast<std::size_t>(y) * pitch)[x];
            to[0] = pixel >> 16, to[1] = pixel >> 8, to[2] = pixel, to[3] = pixel >> 24;
        }
    return rgba;
}

Ref<Texture> drawPicture(double width, double height, double pixelsPerUnit, const std::function<void(cairo_t*)>& draw) {
    const int across = static_cast<int>(std::ceil(width * pixelsPerUnit));
    const int down = static_cast<int>(std::ceil(height * pixelsPerUnit));
    if (across <= 0 || down <= 0) return nullptr;
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, across, down);
    Ref<Texture> picture;
    if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS) {
        cairo_t* cairo = cairo_create(surface);
        cairo_scale(cairo, pixelsPerUnit, pixelsPerUnit);
        draw(cairo);
        cairo_destroy(cairo);
        picture = Texture::fromPremultiplied(across, down, toRgba(surface, across, down));
        picture->pixels()->isSmoothWhenSmall = false;
    }
    cairo_surface_destroy(surface);
    return picture;
}

}  // namespace platform
