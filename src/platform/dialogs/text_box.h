#pragma once

#include <functional>
#include <string>

#include "platform/display/shapes.h"

namespace platform {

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

}  // namespace platform
