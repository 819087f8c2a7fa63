#include "app/ui/scene_build/tools/marble_launcer_tool.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/tools/tool_shapes.h"
#include "lib/ui/component/button.h"

namespace app {

using platform::Point;

namespace {

constexpr double ringMargin = 32;  // from the launcher to the frame
constexpr const char* editPicture = "assets/images/scene/work_bench/marble_select/edit.png";

}  // namespace

MarbleLauncerTool::MarbleLauncerTool(MachineManager& mgr)
    : FrameTool(mgr), editBttn(resizeGroup->add<platform::Group>()) {
    editBttn->name = "edit";
    tool_shapes::addTouchArea(editBttn, {});
    auto picture = image::newImageRect(editPicture);
    picture->setSize(64, 64);
    editBttn->insert(picture);
    lib::Component::add<lib::Button>(editBttn, {.onRelease = [this](platform::TouchEvent&) { edit(); }});
}

void MarbleLauncerTool::layOut() {
    isGridMode = target()->getToolModeInfo().isGridMode;
    Point half = halfSizeOfTarget() + Point{ringMargin, ringMargin};
    editBttn->setPosition(half.x, -half.y);
    editBttn->setRotation(-rotation());  // its sign stays upright
    updateDragRange({}, 2 * half.x, 2 * half.y);
    placeArms(-half.x, half.x, 0);
}

void MarbleLauncerTool::edit() {
    if (hasLiveTarget() && !mgr.isDragging()) mgr.worktable.onMarbleLauncherEdit(target());
}

}  // namespace app
