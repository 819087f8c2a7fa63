#include "platform/drawing/texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <future>
#include <map>
#include <set>
#include <tuple>

#include "platform/drawing/load_ahead.h"
#include "platform/drawing/picture_file.h"
#include "platform/drawing/texture_pixels.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace platform {

namespace {

using FileKey = std::tuple<std::string, Folder, Wrap>;

// Textures in use, by their file. A texture takes itself out when it goes.
std::map<FileKey, Texture*>& loadedTextures() {
    static auto* all = new std::map<FileKey, Texture*>;
    return *all;
}

// Pictures that loadAhead has read, until somebody takes them.
std::map<std::pair<std::string, Folder>, std::optional<Picture>> readAhead;

}  // namespace

void loadAhead(const std::vector<std::string>& paths, Folder folder) {
    IMG_Init(IMG_INIT_JPG);  // not safe on several threads at once
    readAhead.clear();
    std::vector<std::pair<std::string, std::future<std::optional<Picture>>>> reading;
    for (const std::string& path : std::set<std::string>(paths.begin(), paths.end())) {
        auto known = loadedTextures().lower_bound({path, folder, Wrap{}});
        if (known != loadedTextures().end() && std::get<0>(known->first) == path) continue;
        if (auto bytes = files::read(path, folder))
            reading.emplace_back(path, std::async(std::launch::async, decodePicture, std::move(*bytes)));
    }
    for (auto& [path, picture] : reading) readAhead[{path, folder}] = picture.get();
}

Texture::Texture() = default;

Texture::~Texture() {
    if (!file.empty()) std::erase_if(loadedTextures(), [this](const auto& entry) { return entry.second == this; });
}

void Texture::hold(int pixelWidth, int pixelHeight, Wrap wrap) {
    pixelsAcross = pixelWidth;
    pixelsDown = pixelHeight;
    unitWidth = pixelWidth;
    unitHeight = pixelHeight;
    data = std::make_shared<Pixels>(pixelWidth, pixelHeight, wrap);
}

Ref<Texture> Texture::load(const std::string& path, Folder folder, Wrap wrap) {
    FileKey key{path, folder, wrap};
    if (auto found = loadedTextures().find(key); found != loadedTextures().end()) return found->second;
    std::optional<Picture> picture;
    if (auto ready = readAhead.extract({path, folder})) {
        picture = std::move(ready.mapped());
    } else if (auto bytes = files::read(path, folder)) {
        picture = decodePicture(*bytes);
    } else {
        logOnce("No picture " + path);
        return nullptr;
    }
    Ref<Texture> texture =
        picture ? fromPremultiplied(picture->width, picture->height, std::move(picture->rgba), wrap) : nullptr;
    if (!texture) {
        logOnce("Broken picture " + path);
        return nullptr;
    }
    texture->file = path;
    loadedTextures()[key] = texture;
    return texture;
}

void Texture::forget(const std::string& path, Folder folder) {
    std::erase_if(loadedTextures(), [&](const auto& entry) {
        return std::get<0>(entry.first) == path && std::get<1>(entry.first) == folder;
    });
}

Ref<Texture> Texture::fromPixels(int width, int height, const std::uint8_t* rgba, Wrap wrap) {
    if (width <= 0 || height <= 0 || !rgba) return nullptr;
    std::vector<std::uint8_t> bytes(rgba, rgba + static_cast<std::size_t>(width) * height * 4);
    premultiply(bytes);
    return fromPremultiplied(width, height, std::move(bytes), wrap);
}

Ref<Texture> Texture::fromPremultiplied(int width, int height, std::vector<std::uint8_t> rgba, Wrap wrap) {
    if (width <= 0 || height <= 0 || rgba.size() != static_cast<std::size_t>(width) * height * 4) return nullptr;
    Ref<Texture> texture = Ref<Texture>::adopt(new Texture);
    texture->hold(width, height, wrap);
    texture->data->waiting = std::move(rgba);
    return texture;
}

}  // namespace platform
