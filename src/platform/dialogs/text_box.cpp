#include "platform/dialogs/text_box.h"

#include <SDL.h>

#include "platform/input/touch.h"
#include "platform/program/errors.h"
#include "platform/program/events.h"
#include "platform/program/loop.h"

namespace platform {

namespace {

Weak<DisplayObject> writingBox;

bool isInsideCharacter(char c) { return (static_cast<unsigned char>(c) & 0xC0) == 0x80; }

int countCharacters(const std::string& text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), [](char c) { return !isInsideCharacter(c); }));
}

}  // namespace

TextBox::TextBox(double width, double height, Options given) : Container(width, height), options(std::move(given)) {
    if (options.isMultiLine) options.font.wrapWidth = width;
    options.font.align = Align::left;
    area = add<Rect>(width, height);
    area->setVisible(false);
    area->setHitTestable(true);
    shown = add<Text>("", options.font);
    shown->setAnchor(0, 0);
    shown->setPosition(-width / 2, -height / 2);
    shown->setFillColor(options.color);
    mark = add<Rect>(std::max(4.0, options.font.size / 14), options.font.size * 1.2);
    mark->setFillColor(options.color);
    mark->setVisible(false);
    listen<TouchEvent>(this, [this](TouchEvent& event) {
        if (event.phase == TouchPhase::began) focus();
        return true;
    });
    listen<TapEvent>(this, [](TapEvent&) { return true; });
    show();
}

void TextBox::setText(const std::string& text) {
    content = text;
    caret = content.size();
    show();
}

void TextBox::focus() {
    if (focused || isRemoved()) return;
    if (auto* other = dynamic_cast<TextBox*>(writingBox.get())) other->releaseFocus();
    writingBox = static_cast<DisplayObject*>(this);
    focused = true;
    if (!loop().isHeadless()) SDL_StartTextInput();
    programEvents().listen<TextInputEvent>(this, [this](TextInputEvent& event) { return write(event.text), true; });
    programEvents().listen<KeyEvent>(this, [this](KeyEvent& event) {
        if (event.isDown) press(event.keyName);
        return true;
    });
    programEvents().listen<TouchEvent>(this, [this](TouchEvent& event) {
        if (event.phase == TouchPhase::began) releaseFocus();
    });
    programEvents().listen<FrameEvent>(this, [this](FrameEvent& event) {
        mark->setVisible(std::fmod(event.time, 1000) < 600);
    });
    show();
}

void TextBox::releaseFocus() {
    if (!focused) return;
    focused = false;
    writingBox = {};
    if (!loop().isHeadless()) SDL_StopTextInput();
    programEvents().unlistenAll(this);
    mark->setVisible(false);
    if (onEnded) guarded(onEnded);
}

TextBox::~TextBox() {
    onEnded = nullptr;
    releaseFocus();
}

void TextBox::onRemove() { releaseFocus(); }

void TextBox::write(const std::string& typed) {
    if (countCharacters(content) + countCharacters(typed) > options.mostCharacters) return;
    content.insert(caret, typed);
    caret += typed.size();
    show();
    if (onEdited) guarded([this] { onEdited(content); });
}

void TextBox::press(const std::string& key) {
    if (key == "left") return moveCaret(-1);
    if (key == "right") return moveCaret(1);
    if (key == "escape") return releaseFocus();
    if (key == "return") {
        if (options.isMultiLine) return write("\n");
        if (onSubmitted) guarded(onSubmitted);
        return releaseFocus();
    }
    std::size_t before = caret;
    if (key == "backspace") moveCaret(-1);
    else if (key == "delete") moveCaret(1);
    else return;
    std::size_t from = std::min(before, caret), to = std::max(before, caret);
    if (from == to) return;
    content.erase(from, to - from);
    caret = from;
    show();
    if (onEdited) guarded([this] { onEdited(content); });
}

void TextBox::moveCaret(int characters) {
    int step = characters < 0 ? -1 : 1;
    std::size_t end = step < 0 ? 0 : content.size();
    if (caret == end) return;
    do caret += step;
    while (caret != end && isInsideCharacter(content[caret]));
    show();
}

void TextBox::show() {
    shown->setText(content);
    Point at = shown->caret(caret);
    double top = -height() / 2, line = options.font.size * 1.2;
    // The line that is written in stays within the box.
    double above = std::max(0.0, at.y + line - height());
    double aside = options.isMultiLine ? 0 : std::max(0.0, at.x + mark->width() - width());
    shown->setPosition(-width() / 2 - aside, top - above);
    mark->setPosition(shown->x() + at.x + mark->width() / 2, shown->y() + at.y + line / 2);
}

}  // namespace platform
