#include "app/ui/psd_ui_manager.h"

#include <stdexcept>

#include "app/model/loader/psd_loader/loader.h"

namespace app {

PsdUiManager::PsdUiManager(platform::Group* parent, const std::string& layoutName)
    : layout(layout_loader::createLayoutNode(layoutName)) {
    parent->insert(layout);
}

platform::DisplayObject* PsdUiManager::getChild(const Path& path) const {
    LayoutNode* node = layout;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) node = node->getGroup(path[i]);
    return path.empty() ? node : node->getChild(path.back());
}

lib::Button& PsdUiManager::buttonOf(platform::DisplayObject* object) {
    if (auto* button = lib::Component::get<lib::Button>(object)) return *button;
    throw std::runtime_error(object->name + " is no button of its layout");
}

platform::DisplayObject* PsdUiManager::registerButton(const Path& path, Handler onPress, Handler onRelease,
                                                      std::optional<double> overScale) {
    platform::DisplayObject* object = getChild(path);
    lib::Button& button = buttonOf(object);
    button.onPress.add(std::move(onPress));
    button.onRelease.add(std::move(onRelease));
    if (overScale) button.overScale = *overScale;
    return object;
}

}  // namespace app
