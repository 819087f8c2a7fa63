#include "app/ui/psd_ui_manager.h"

#include <stdexcept>

#include "app/model/loader/psd_loader/loader.h"

namespace app {

PsdUiManager::PsdUiManager(platform::Group* parent, const std::string& layoutName, std::function<void()> tapSound)
    : layout(layout_loader::createLayoutNode(layoutName)) {
    parent->insert(layout);
    if (!tapSound) return;
    for (const auto& [name, object] : layout->getChildrenDictionary())
        if (layout->getLayer(name)->is("button"))
            addButtonEventListeners(object, [tapSound](platform::TouchEvent&) { tapSound(); }, nullptr);
}

LayoutNode* PsdUiManager::nodeAbove(const Path& path) const {
    LayoutNode* node = layout;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) node = node->getGroup(path[i]);
    return node;
}

platform::DisplayObject* PsdUiManager::getChild(const Path& path) const {
    return path.empty() ? layout.get() : nodeAbove(path)->getChild(path.back());
}

platform::Ref<platform::DisplayObject> PsdUiManager::clone(const Path& path) const {
    return layout_loader::clone(*nodeAbove(path), path.back());
}

void PsdUiManager::addButtonEventListeners(platform::DisplayObject* object, Handler onPress, Handler onRelease) {
    auto* button = lib::Component::get<lib::Button>(object);
    if (!button) throw std::runtime_error(object->name + " is no button of its layout");
    button->onPress.add(std::move(onPress));
    button->onRelease.add(std::move(onRelease));
}

platform::DisplayObject* PsdUiManager::registerButton(const Path& path, Handler onPress, Handler onRelease,
                                                      std::optional<double> overScale) {
    platform::DisplayObject* object = getChild(path);
    addButtonEventListeners(object, std::move(onPress), std::move(onRelease));
    if (overScale) lib::Component::get<lib::Button>(object)->overScale = *overScale;
    return object;
}

}  // namespace app
