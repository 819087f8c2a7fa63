#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/basics/geometry.h"
#include "platform/drawing/texture.h"

namespace platform {

// A page laid out for one width. Its lengths are content units.
class HtmlPage {
public:
    HtmlPage(const std::string& html, double width, std::string folder);
    ~HtmlPage();

    double height() const;
    // The part that begins so far below the top, on a clear ground.
    Ref<Texture> draw(double from, double height, double pixelsPerUnit) const;

    struct Link {
        std::string address, text;
        std::vector<Bounds> boxes;  // one for each word
    };
    std::vector<Link> links() const;

private:
    struct Library;
    std::unique_ptr<Library> library;
    double width;
};

}  // namespace platform
