#include "app/model/loader/psd_loader/layout_node.h"

#include <stdexcept>

#include "lib/graphics/display_ext.h"
#include "platform/program/log.h"

namespace app {

std::string Layer::get(const std::string& name) const {
    auto found = setting.find(name);
    return found == setting.end() ? "" : found->second;
}

bool LayoutNode::addChild(const std::string& name, platform::DisplayObject* object) {
    if (!childrenDict.try_emplace(name, object).second) {
        platform::log("layout " + loadPath + ": a second \"" + name + "\" is left out");
        object->removeSelf();
        return false;
    }
    insert(object);
    return true;
}

platform::DisplayObject* LayoutNode::findChild(const std::string& name) const {
    auto found = childrenDict.find(name);
    return found == childrenDict.end() ? nullptr : found->second.get();
}

platform::DisplayObject* LayoutNode::getChild(const std::string& name) const {
    if (platform::DisplayObject* object = findChild(name)) return object;
    throw std::runtime_error(loadPath + ": " + name + " not found!!!");
}

LayoutNode* LayoutNode::getGroup(const std::string& name) const {
    if (auto* group = dynamic_cast<LayoutNode*>(getChild(name))) return group;
    throw std::runtime_error(loadPath + ": " + name + " is no group");
}

const Layer* LayoutNode::getLayer(const std::string& name) const {
    auto layer = std::find_if(layers->begin(), layers->end(), [&](const Layer& each) { return each.key == name; });
    return layer == layers->end() ? nullptr : &*layer;
}

void LayoutNode::repalceChild(const std::string& name, platform::DisplayObject* object) { childrenDict[name] = object; }

void LayoutNode::centering() { lib::resetGroupCenter(this); }

void LayoutNode::onRemove() { childrenDict.clear(); }

}  // namespace app
