#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/display/shapes.h"
#include "platform/files/files.h"

namespace platform {

// Shows a page of the resource folder (HTML with simple styles). It scrolls under the finger.
class PageView : public Container {
public:
    PageView(double width, double height);
    // False, and an empty page, when there is no such file.
    bool load(const std::string& path, Folder folder = Folder::resource);
    // Called with the address of a link that was tapped. Without a listener, links to pages beside this one open here.
    std::function<void(const std::string& address)> onLink;

protected:
    ~PageView() override;

private:
    void scrollTo(double y);
    void drag(struct TouchEvent& event);
    void glide();
    void follow(const std::string& address);

    std::unique_ptr<class HtmlPage> page;
    Ref<Rect> picture;
    Ref<Group> links;
    std::string folderOfPage;
    Folder folder = Folder::resource;
    double scrolled = 0, speed = 0, lastY = 0;
    bool dragging = false;
};

}  // namespace platform
