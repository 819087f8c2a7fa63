#include "app/ui/scene_build/pickers/marble_launcher_picker.h"

#include "app/assets/course_info.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/screen.h"

namespace app {

using parts::Base;
using platform::Json;
using platform::Ref;

namespace {

PartRecord component(const std::string& name) {
    PartRecord row;
    row.script = "component_from_level";
    row.name = name;
    row.ignoreColorPanel = true;
    return row;
}

PartRecord emptyLauncher() {
    PartRecord row;
    row.script = "empty_launcher";
    row.name = "assets/levels/export/beams/1-rect.json";
    row.params = PartParams(Json{{"color", "#ffffff90"},
                                 {"texture", "assets/levels/material/meta.png"},
                                 {"outlineColor", "#ffffff00"},
                                 {"noCentre", true}});
    row.transform = lib::Pose{0, 0, 0, 3.125, 3.125};
    row.ignoreColorPanel = true;
    return row;
}

}  // namespace

const std::vector<PartRecord>& launcherList() {
    static const std::vector<PartRecord> rows = [] {
        std::vector<PartRecord> made{emptyLauncher(), component("assets/launchers/shell.json"),
                                     component("assets/launchers/shell-100.json")};
        for (const course_info::Course& course : course_info::group(course_info::launchers))
            made.push_back(component(course.dataPath()));
        return made;
    }();
    return rows;
}

MarbleLauncherPicker::MarbleLauncherPicker(MachineManager& machineMgr, platform::Group* page)
    : BasePicker({.machineMgr = &machineMgr, .sceneView = page},
                 {.padding = {32, 32}, .cell = {160, 160, 256}, .size = 300, .alwaysLies = true}) {}

void MarbleLauncherPicker::initialize(const std::vector<PartRecord>& rows) {
    BasePicker::initialize(rows);
    for (PickerCell* cell : allElements()) cell->name = "launcher";
}

void MarbleLauncherPicker::autoFitPosition() {
    lib::Scrollable* scroll = picker()->scrollComponent();
    if (!scroll || view->contentWidth() >= lib::screen::RW) return;
    view->translate(lib::screen::CX - view->contentBounds().centre().x, 0);
    scroll->initW = 0;
    *scroll->padding = {};
    scroll->initPosX = view->x();
}

double MarbleLauncherPicker::iconScale() const { return machineMgr.getCurrentScale(); }

Ref<BasePicker::Item> MarbleLauncherPicker::onNewItem(Cell* card) {
    Ref<Base> part = newItemForComponent(static_cast<PickerCell*>(card)->info);
    if (part) part->onIconMode();
    return part;
}

void MarbleLauncherPicker::onDragBegan(Item* item, platform::TouchEvent& event) {
    item->setAlpha(0.5);
    item->toFront();
}

void MarbleLauncherPicker::onDragEnded(Item* item, platform::TouchEvent& event) {
    Ref<Item> kept(item);
    if (onLauncherSelected) onLauncherSelected(static_cast<Base&>(*item));
    item->removeSelf();
}

}  // namespace app
