#include "platform/drawing/picture_loading.h"

#include "platform/drawing/picture_file.h"
#include "platform/files/files.h"
#include "platform/program/threads.h"

namespace platform {

void loadLater(const std::string& path, Folder folder, std::function<void(Ref<Texture>)> callback) {
    // What a callback holds belongs to the game's thread: the job only knows where it lies.
    auto kept = std::make_shared<std::function<void(Ref<Texture>)>>(std::move(callback));
    runInBackground([path, folder, kept] {
        std::optional<std::string> bytes = files::read(path, folder);
        bool isPng = bytes && bytes->starts_with("\x89PNG");  // others tell their size too late
        auto picture = std::make_shared<std::optional<Picture>>(isPng ? decodePicture(*bytes) : std::nullopt);
        runOnMainThread([kept, picture] {
            auto own = std::exchange(*kept, nullptr);
            Picture* read = *picture ? &**picture : nullptr;
            own(read ? Texture::fromPremultiplied(read->width, read->height, std::move(read->rgba)) : nullptr);
        });
    });
}

}  // namespace platform
