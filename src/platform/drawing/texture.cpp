#include "platform/drawing/texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <future>
#include <map>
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

// Pictures that loadAhead reads, until somebody takes them.
struct AskedFor {
    int round;
    std::future<std::optional<Picture>> picture;
};
std::map<std::pair<std::string, Folder>, AskedFor> readAhead;
int loadAheadRound = 0;

std::optional<Picture> readPicture(const std::string& path, Folder folder) {
    auto bytes = files::read(path, folder);
    return bytes ? decodePicture(*bytes) : std::nullopt;
}

}  // namespace

void loadAhead(const std::vector<std::string>& paths, Folder folder) {
    IMG_Init(IMG_INIT_JPG);  // not safe on several threads at once
    const int round = ++loadAheadRound;
    std::erase_if(readAhead, [round](const auto& entry) { return entry.second.round < round - 1; });
    for (const std::string& path : paths) {
        auto known = loadedTextures().lower_bound({path, folder, Wrap{}});
        if (known != loadedTextures().end() && std::get<0>(known->first) == path) continue;
        AskedFor& asked = readAhead[{path, folder}];
        asked.round = round;
        if (!asked.picture.valid()) asked.picture = std::async(std::launch::async, readPicture, path, folder);
    }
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
    auto ahead = readAhead.extract({path, folder});
    std::optional<Picture> picture = ahead ? ahead.mapped().picture.get() : readPicture(path, folder);
    Ref<Texture> texture =
        picture ? fromPremultiplied(picture->width, picture->height, std::move(picture->rgba), wrap) : nullptr;
    if (!texture) {
        logOnce((files::exists(path, folder) ? "Broken picture " : "No picture ") + path);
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
