/*
 * Builds a row of buttons that each run one command on the machine manager. A name in the options
 * selects both the picture and the command; the row is laid out, centred, and its positions are
 * remembered for setMode(). The handlers keep a reference to the manager, so it must outlive the
 * bar.
 */
#include "app/ui/scene_build/machine/button_tool.h"

#include <map>

#include "app/lib/image.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/ui/ui.h"

namespace app {

namespace {

using Command = void (*)(MachineManager&);
const std::map<std::string, Command> commands{
    {"flipx", [](MachineManager& mgr) { mgr.flipCurrentX(); }},
    {"clone", [](MachineManager& mgr) { mgr.cloneCurrent(); }},
    {"layer_to_front", [](MachineManager& mgr) { mgr.changeCurrentLayer(1); }},
    {"layer_to_back", [](MachineManager& mgr) { mgr.changeCurrentLayer(-1); }},
    {"delete", [](MachineManager& mgr) { mgr.removeCurrent(); }},
    {"edit", [](MachineManager& mgr) { mgr.editPolySkin(); }},
};

}  // namespace

ButtonTool::ButtonTool(MachineManager& mgr, const Options& options) {
    double x = 0, height = 0;
    for (const auto& [name, ensureReleased] : options.list) {
        lib::ui::ButtonOptions button;
        button.defaultImage = lib::image("/buttons/" + name + ".png");
        button.overScale = 0.95;
        button.virtualTouchRange = {128, 100};
        button.ensureReleased = ensureReleased;
        // x grows before it is used: at a distance of 130 the buttons start at 130, 260 and 390.
        button.x = x += options.distance;
        // at() throws for an unknown name, so a wrong list fails while the bar is built and not at
        // a tap.
        button.onEvent = [&mgr, command = commands.at(name)](const lib::ui::ButtonEvent& event) {
            if (event.phase == lib::ui::ButtonEvent::Phase::release && !mgr.isDragging()) command(mgr);
        };
        platform::Ref<lib::ui::ImageButton> made = lib::ui::newButton(button, this);
        made->name = name;
        lib::addTapBlocker(made);
        height = std::max(height, made->defaultImage->height());
        buttons.push_back({made});
    }
    lib::centeringDisplayGroup(this);
    // Read after the centring, which may shift the buttons; setMode() returns them to these
    // places.
    for (Button& each : buttons) each.initPos = each.view->x();
    auto panel = image::newImageRect(lib::image("/buttons/button_pannel.png"));
    panel->scale(1, 0.75);
    lib::addSheetBlocker(panel);  // who just misses a button does not mean the machine
    // Index 0 puts the panel behind the buttons. It joins after the centring, so its size has no
    // say in that.
    insert(0, panel);
    setPosition(lib::screen::CX, lib::screen::T + height / 2);
}

void ButtonTool::setMode() {
    for (const Button& each : buttons) {
        each.view->setVisible(true);
        each.view->setX(each.initPos);
    }
}

}  // namespace app
