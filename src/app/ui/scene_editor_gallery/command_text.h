#pragma once

#include <functional>
#include <string>

#include "platform/dialogs/text_box.h"
#include "platform/display/display.h"

namespace app {

// The name of a course, to be written over. It has the keyboard at once.
class NameField : public platform::Group {
public:
    explicit NameField(const std::string& name);
    std::function<void(const std::string& text)> onEnded;

    const std::string& text() const { return box->text(); }
    void setText(const std::string& text) { box->setText(text); }

protected:
    const std::string name;

private:
    platform::Ref<platform::TextBox> box;
};

// A name that takes commands: "x" deletes the course, the name of another one changes places with it. Whatever does
// nothing, the old name comes back.
class CommandText : public NameField {
public:
    struct Commands {
        std::function<void(const std::string& name)> remove;
        std::function<bool(const std::string& name, const std::string& other)> change;
    };
    CommandText(const std::string& name, Commands commands);
};

}  // namespace app
