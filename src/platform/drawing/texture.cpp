#include "platform/drawing/texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <future>
#include <map>
#include <thread>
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

std::optional<Picture> readPicture(const std::string& path, Folder folder) {
    auto bytes = files::read(path, folder);
    return bytes ? decodePicture(*bytes) : std::nullopt;
}

// A picture that loadAhead reads, until somebody takes it. Whoever begins it reads it.
class AskedFor {
public:
    AskedFor(const std::string& path, Folder folder) : path(path), folder(folder) {}
    void read() {
        if (!isBegun.test_and_set()) picture.set_value(readPicture(path, folder));
    }
    std::optional<Picture> take() {
        read();
        return picture.get_future().get();
    }
    void forget() { isBegun.test_and_set(); }

    std::chrono::steady_clock::time_point at;

private:
    const std::string path;
    const Folder folder;
    std::atomic_flag isBegun;
    std::promise<std::optional<Picture>> picture;
};
std::vector<std::future<void>> readers;
std::map<std::pair<std::string, Folder>, std::shared_ptr<AskedFor>> readAhead;

void readBeside(std::vector<std::shared_ptr<AskedFor>> pictures) {
    std::erase_if(readers, [](auto& reader) { return reader.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    const std::size_t threads = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
    auto next = std::make_shared<std::atomic<std::size_t>>(0);
    auto shared = std::make_shared<const std::vector<std::shared_ptr<AskedFor>>>(std::move(pictures));
    for (std::size_t i = 0; i < std::min(threads, shared->size()); ++i)
        readers.push_back(std::async(std::launch::async, [next, shared] {
            for (std::size_t mine; (mine = (*next)++) < shared->size();) (*shared)[mine]->read();
        }));
}

}  // namespace

void loadAhead(const std::vector<std::string>& paths, Folder folder) {
    IMG_Init(IMG_INIT_JPG);  // not safe on several threads at once
    const auto now = std::chrono::steady_clock::now();
    std::erase_if(readAhead, [now](const auto& entry) {
        const bool isOld = now - entry.second->at > std::chrono::seconds(10);
        if (isOld) entry.second->forget();
        return isOld;
    });
    std::vector<std::shared_ptr<AskedFor>> wanted;
    for (const std::string& path : paths) {
        auto known = loadedTextures().lower_bound({path, folder, Wrap{}});
        if (known != loadedTextures().end() && std::get<0>(known->first) == path) continue;
        auto& asked = readAhead[{path, folder}];
        if (!asked) wanted.push_back(asked = std::make_shared<AskedFor>(path, folder));
        asked->at = now;
    }
    if (!wanted.empty()) readBeside(std::move(wanted));
}

void loadFoldersAhead(const std::vector<std::string>& folders) {
    std::vector<std::string> pictures;
    for (const std::string& folder : folders) {
        const auto names = files::list(folder, Folder::resource);
        if (!names) continue;
        for (const std::string& name : *names)
            if (name.ends_with(".png") || name.ends_with(".jpg")) pictures.push_back(folder + "/" + name);
    }
    loadAhead(pictures);
}

void endLoadAhead() {
    for (const auto& [file, asked] : readAhead) asked->forget();
    readAhead.clear();
    readers.clear();  // waits for what was begun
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
    std::optional<Picture> picture = ahead ? ahead.mapped()->take() : readPicture(path, folder);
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
    if (auto ahead = readAhead.extract({path, folder})) ahead.mapped()->forget();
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

Texture* Texture::cut(const Frame& frame) const {
    const double across = pixelsAcross / frame.sheetWidth, down = pixelsDown / frame.sheetHeight;
    auto pixel = [](double at) { return static_cast<int>(std::lround(at)); };
    const PixelBox part{pixel(frame.x * across), pixel(frame.y * down), pixel((frame.x + frame.width) * across),
                        pixel((frame.y + frame.height) * down)};
    const PixelBox whole{0, 0, pixelsAcross, pixelsDown};
    if (part.isEmpty() || part == whole || part.within(whole) != part) return nullptr;
    Ref<Texture>& own = data->cuts[{part.left, part.top, part.right, part.bottom}];
    if (!own) {
        own = Ref<Texture>::adopt(new Texture);
        own->hold(part.right - part.left, part.bottom - part.top, Wrap::clamp);
    }
    own->data->copy(*data, part.left, part.top);
    return own.get();
}

}  // namespace platform
