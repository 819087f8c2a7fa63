#pragma once

#include <string>
#include <vector>

#include "platform/display/display.h"

namespace app {

class MachineManager;

// The bar at the top of the screen with the commands for the selected part.
class ButtonTool : public platform::Group {
public:
    struct Entry {
        std::string name;  // of the command and its picture: the five below, or "edit" for cut skins
        bool ensureReleased = true;  // a finger that slides off means nothing
    };
    struct Options {
        std::vector<Entry> list{{"flipx"}, {"clone"}, {"layer_to_front"}, {"layer_to_back"}, {"delete"}};
        double distance = 130;  // between buttons
    };
    explicit ButtonTool(MachineManager& mgr) : ButtonTool(mgr, Options()) {}
    ButtonTool(MachineManager& mgr, const Options& options);

    void setMode();  // every button is seen where it began

private:
    struct Button {
        platform::Ref<platform::Group> view;
        double initPos = 0;
    };
    std::vector<Button> buttons;
};

}  // namespace app
