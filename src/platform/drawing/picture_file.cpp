#include "platform/drawing/picture_file.h"

#include <SDL_image.h>
#include <png.h>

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
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    if (!info) return {};
    std::string file;
    std::vector<std::uint8_t> rgba = picture.rgba;
    unpremultiply(rgba);
    if (setjmp(png_jmpbuf(png)) == 0) {
        png_set_write_fn(
            png, &file,
            [](png_structp to, png_bytep data, png_size_t size) {
                static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<const char*>(data), size);
            },
            nullptr);
        png_set_IHDR(png, info, picture.width, picture.height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                     PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
        // Saving happens while the game runs: a little larger, but many times faster.
        png_set_compression_level(png, 2);
        png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_SUB);
        png_write_info(png, info);
        for (int y = 0; y < picture.height; ++y)
            png_write_row(png, rgba.data() + static_cast<std::size_t>(y) * picture.width * 4);
        png_write_end(png, info);
    } else {
        file.clear();
    }
    png_destroy_write_struct(&png, &info);
    return file;
}

}  // namespace platform
