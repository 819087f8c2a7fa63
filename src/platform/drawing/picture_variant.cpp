#include "platform/drawing/picture_variant.h"

#include "platform/files/files.h"
#include "platform/program/loop.h"

namespace platform {
namespace {

// By pixels a content unit, the largest first. What is smaller than all of them takes the plain file, too.
constexpr struct {
    double from;
    const char* suffix;
} imageSuffix[] = {{0.7, ""}, {0.2, "@other"}};

}  // namespace

std::string fittingPicture(const std::string& path, Folder folder) {
    const std::size_t dot = path.rfind('.');
    if (folder != Folder::resource || dot == std::string::npos) return path;
    for (const auto& [from, suffix] : imageSuffix) {
        if (screen().pixelsPerUnit < from) continue;
        if (!*suffix) return path;
        std::string variant = path.substr(0, dot) + suffix + path.substr(dot);
        return files::exists(variant, folder) ? variant : path;
    }
    return path;
}

std::string plainPicture(const std::string& path) {
    const std::size_t dot = path.rfind('.');
    if (dot == std::string::npos) return path;
    for (const auto& [from, suffix] : imageSuffix)
        if (*suffix && std::string_view(path).substr(0, dot).ends_with(suffix))
            return path.substr(0, dot - std::string_view(suffix).size()) + path.substr(dot);
    return path;
}

}  // namespace platform
