#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lib/ui/popup.h"
#include "lib/ui/ui.h"

namespace app {

class MyScene;

// Asks what to do with a course or a creation: a sheet with a few large buttons side by side. It grows out of what was
// tapped.
class EntryPopup : public lib::Popup {
public:
    struct Choice {
        std::string name;   // for whoever looks for it on the screen
        std::string image;  // "/scene/select/entry_select/learn.png"
        std::function<void()> onChoose;
        bool isEnabled = true;
    };
    struct Options {
        std::string folder;  // of the sheet "base.png" and the cross "close.png"
        double narrower = 0;
        double dimming = 0.5;
        std::vector<Choice> choices;
        std::vector<Choice> makersChoices = {};  // in red beneath the sheet
        std::function<void()> onCancel;
    };
    EntryPopup(MyScene& scene, const Options& options);

private:
    // With the same gaps between them and at both ends.
    std::vector<platform::Ref<lib::ui::ImageButton>> addRow(const std::vector<Choice>& choices, double width, double y);
    platform::Ref<lib::ui::ImageButton> addChoice(const Choice& choice, platform::Point at);
    void addClose(const Options& options, const platform::DisplayObject* base);

    MyScene& scene;
};

}  // namespace app
