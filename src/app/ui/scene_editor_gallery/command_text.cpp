#include "app/ui/scene_editor_gallery/command_text.h"

#include "app/ui/helper/screen_furniture.h"

namespace app {

NameField::NameField(const std::string& name) : name(name) {
    constexpr double width = 512, height = 256, margin = 60;
    furniture::addSheet(this, {-width / 2, -height / 2, width / 2, height / 2, false});
    platform::TextBox::Options look;
    look.font = {"sans", 100};
    look.isMultiLine = false;
    look.mostCharacters = 40;
    box = add<platform::TextBox>(width - 2 * margin, height - 2 * margin, look);
    box->setText(name);
    box->onEnded = [this] {
        if (onEnded) onEnded(box->text());
    };
    box->focus();
}

CommandText::CommandText(const std::string& name, Commands commands) : NameField(name) {
    onEnded = [this, commands = std::move(commands)](const std::string& text) {
        const std::string typed = text;
        const bool isCommand = typed.size() == 1;
        if (typed == "x") commands.remove(this->name);
        if (isCommand || !commands.change(this->name, typed)) setText(this->name);
    };
}

}  // namespace app
