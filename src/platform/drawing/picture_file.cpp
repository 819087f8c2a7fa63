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

namespace {

// A pixel of the smaller picture lies between two of the larger one, this many 256ths on the way to the second.
struct Between {
    int first, second, part;

    Between(int at, int from, int to) {
        const int middle = static_cast<int>((at + 0.5) * from / to * 256) - 128;
        first = middle >> 8;
        second = std::min(first + 1, from - 1);
        part = middle & 255;
    }
};

}  // namespace

Picture halved(const Picture& picture) {
    Picture half{std::max(picture.width / 2, 1), std::max(picture.height / 2, 1), {}};
    half.rgba.resize(4 * static_cast<std::size_t>(half.width) * half.height);
    const std::size_t across = 4 * static_cast<std::size_t>(picture.width);
    std::vector<Between> columns;
    for (int x = 0; x < half.width; ++x) columns.emplace_back(x, picture.width, half.width);
    std::vector<std::uint16_t> row(across);
    std::uint8_t* to = half.rgba.data();
    for (int y = 0; y < half.height; ++y) {
        const Between rows(y, picture.height, half.height);
        const std::uint8_t* above = &picture.rgba[rows.first * across];
        const std::uint8_t* below = &picture.rgba[rows.second * across];
        for (std::size_t i = 0; i < across; ++i)
            row[i] = static_cast<std::uint16_t>(above[i] * (256 - rows.part) + below[i] * rows.part);
        for (const auto& [first, second, part] : columns)
            for (int c = 0; c < 4; ++c)
                *to++ = (row[4 * first + c] * (256 - part) + row[4 * second + c] * part + 32768) >> 16;
    }
    return half;
}

}  // namespace platform
