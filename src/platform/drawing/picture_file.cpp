#include "platform/drawing/picture_file.h"

#include <SDL_image.h>
#include <cairo.h>

namespace platform {

void premultiply(std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 0; i + 3 < rgba.size(); i += 4) {
        unsigned alpha = rgba[i + 3];
        if (alpha == 255) continue;
        for (int c = 0; c < 3; ++c) rgba[i + c] = static_cast<std::uint8_t>((rgba[i + c] * alpha + 127) / 255);
    }
}

void unpremultiply(std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 0; i + 3 < rgba.size(); i += 4) {
        unsigned alpha = rgba[i + 3];
        if (alpha == 255 || alpha == 0) continue;
        for (int c = 0; c < 3; ++c)
            rgba[i + c] = static_cast<std::uint8_t>(std::min(255u, (rgba[i + c] * 255 + alpha / 2) / alpha));
    }
}

std::optional<Picture> decodePicture(const std::string& bytes) {
    SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!stream) return {};
    SDL_Surface* read = IMG_Load_RW(stream, 1);
    if (!read) return {};
    SDL_Surface* plain = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(read);
    if (!plain) return {};
    Picture picture{plain->w, plain->h, {}};
    std::size_t row = static_cast<std::size_t>(plain->w) * 4;
    picture.rgba.resize(row * plain->h);
    for (int y = 0; y < plain->h; ++y)
        std::copy_n(static_cast<const std::uint8_t*>(plain->pixels) + static_cast<std::size_t>(y) * plain->pitch, row,
                    picture.rgba.data() + row * y);
    SDL_FreeSurface(plain);
    premultiply(picture.rgba);
    return picture;
}

std::string encodePng(const Picture& picture) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.width, picture.height);
    if (cairo_surface_status(surface) != CAIRO_STATUS_SUCCESS) return {};
    auto* pixels = cairo_image_surface_get_data(surface);
    int pitch = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < picture.height; ++y) {
        const std::uint8_t* from = picture.rgba.data() + static_cast<std::size_t>(y) * picture.width * 4;
        auto* to = reinterpret_cast<std::uint32_t*>(pixels + static_cast<std::size_t>(y) * pitch);
        for (int x = 0; x < picture.width; ++x, from += 4)
            to[x] = std::uint32_t(from[3]) << 24 | std::uint32_t(from[0]) << 16 | std::uint32_t(from[1]) << 8 | from[2];
    }
    cairo_surface_mark_dirty(surface);
    std::string png;
    auto append = [](void* to, const unsigned char* data, unsigned length) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_write_to_png_stream(surface, append, &png);
    cairo_surface_destroy(surface);
    return png;
}

}  // namespace platform
