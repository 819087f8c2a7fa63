#pragma once

#include <functional>
#include <string>

#include "platform/drawing/texture.h"

namespace platform {

// Reads a picture that the game or a server wrote, beside the game. The callback comes at a later tick, with nullptr when
// there is no such picture.
void loadLater(const std::string& path, Folder folder, std::function<void(Ref<Texture>)> callback);

}  // namespace platform
