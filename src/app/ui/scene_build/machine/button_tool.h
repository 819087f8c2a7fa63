#pragma once

#include <string>
#include <vector>

#include "platform/display/display.h"

namespace app {

class MachineManager;

// The bar at the top of the screen with the commands for the selected part.
class ButtonTool : public platform::Group {
public:
    struct Options {
        std::vector<std::string> list{"flipx", "clone", "layer_to_front", "layer_to_back", "delete"};
        double distance = 130;  // between buttons
    };
    explicit ButtonTool(MachineManager& mgr) : ButtonTool(mgr, Options()) {}
    ButtonTool(MachineManager& mgr, const Options& options);
};

}  // namespace app
