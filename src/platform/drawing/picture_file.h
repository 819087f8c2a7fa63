#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace platform {

struct Picture {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> rgba;  // premultiplied, top row first
};

// PNG, JPEG and whatever else the picture library reads; nothing when the bytes are broken.
std::optional<Picture> decodePicture(const std::string& bytes);
std::string encodePng(const Picture& picture);
Picture halved(const Picture& picture);  // in both directions, but never below a pixel

void premultiply(std::vector<std::uint8_t>& rgba);
void unpremultiply(std::vector<std::uint8_t>& rgba);

}  // namespace platform
