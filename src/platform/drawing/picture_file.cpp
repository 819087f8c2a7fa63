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

// A small file may claim to be a picture of any size.
constexpr std::uint64_t mostPixels = 16 << 20;

// Both ways fill the one buffer that is kept.

static std::optional<Picture> decodePng(const std::string& bytes) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) return {};
    if (std::uint64_t{file.width} * file.height > mostPixels) {
        png_image_free(&file);
        return {};
    }
    file.format = PNG_FORMAT_RGBA;
    Picture picture{static_cast<int>(file.width), static_cast<int>(file.height), {}};
    picture.rgba.resize(PNG_IMAGE_SIZE(file));
    if (!png_image_finish_read(&file, nullptr, picture.rgba.data(), 0, nullptr)) return {};
    return picture;
}

static std::optional<Picture> decodeOther(const std::string& bytes) {
    SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    SDL_Surface* read = stream ? IMG_Load_RW(stream, 1) : nullptr;
    if (!read) return {};
    Picture picture{read->w, read->h, {}};
    const int row = 4 * read->w;
    picture.rgba.resize(static_cast<std::size_t>(row) * read->h);
    SDL_Surface* kept = SDL_CreateRGBSurfaceWithFormatFrom(picture.rgba.data(), read->w, read->h, 32, row,
                                                           SDL_PIXELFORMAT_RGBA32);
    SDL_SetSurfaceBlendMode(read, SDL_BLENDMODE_NONE);
    const bool isWhole = kept && SDL_BlitSurface(read, nullptr, kept, nullptr) == 0;
    SDL_FreeSurface(kept);
    SDL_FreeSurface(read);
    if (!isWhole) return {};
    return picture;
}

std::optional<Picture> decodePicture(const std::string& bytes) {
    std::optional<Picture> picture = bytes.starts_with("\x89PNG") ? decodePng(bytes) : decodeOther(bytes);
    if (picture) premultiply(picture->rgba);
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
