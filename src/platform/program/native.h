#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/shapes.h"

// What a desktop would open in windows of its own: dialogs, text boxes and pages. Here they are drawn in the game's
// window, so that they look like it, and a script can use them like everything else.
namespace platform {

// Asks something above everything else; whatever lies beneath takes no touches meanwhile. One alert is shown at a time,
// others wait for it. The callback gets the number of the button (from 1), or 0 when the alert was dismissed with the
// escape key; it never comes before this call returns. Buttons are named by their text.
void showAlert(const std::string& title, const std::string& message, const std::vector<std::string>& buttons,
               std::function<void(int)> callback = nullptr);
bool isAlertShown();

// A box to write in, of one or more lines. It takes the keyboard when it is touched and lets go of it when something
// else is; the return key ends a line, or the writing when there is only one line.
class TextBox : public Container {
public:
    struct Options {
        TextOptions font;
        Color color{0.15f, 0.19f, 0.37f, 1};
        bool isMultiLine = true;
        int mostCharacters = 2000;
    };
    TextBox(double width, double height, Options options);

    const std::string& text() const { return content; }
    void setText(const std::string& text);
    void focus();
    void releaseFocus();
    bool hasFocus() const { return focused; }

    std::function<void(const std::string&)> onEdited;
    std::function<void()> onEnded;      // the focus went
    std::function<void()> onSubmitted;  // the return key of a box with one line

protected:
    ~TextBox() override;
    void onRemove() override;

private:
    void write(const std::string& typed);
    void press(const std::string& key);
    void moveCaret(int characters);
    void show();

    Options options;
    std::string content;
    std::size_t caret = 0;  // a place between characters, in bytes
    bool focused = false;
    Ref<Rect> area, mark;
    Ref<Text> shown;
};

// Text typed on the keyboard, while some text box has the focus.
struct TextInputEvent {
    std::string text;
};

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
