#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/display/display.h"

namespace app {

// One layer of a screen layout. What the designer wrote into its name stands in `setting`.
struct Layer {
    std::string key;  // the name of its object
    std::map<std::string, std::string> setting;
    std::string type;  // base name of its image
    double x = 0, y = 0, width = 0, height = 0;
    double xScale = 0, yScale = 0;  // 0 = none given
    bool isGroup = false;
    std::vector<Layer> children;  // in the order in which they are built

    std::string get(const std::string& name) const;  // "" when it is not set
    bool has(const std::string& name) const { return setting.contains(name); }
    bool is(const std::string& name) const { return get(name) == "1"; }
};
using Layout = std::vector<Layer>;

// A group of a screen layout, with its parts by name.
class LayoutNode : public platform::Group {
public:
    LayoutNode(std::string loadPath, std::shared_ptr<const Layout> layers)
        : loadPath(std::move(loadPath)), layers(std::move(layers)) {}

    // The first object of a name keeps it: a second one is dropped.
    bool addChild(const std::string& name, platform::DisplayObject* object);
    // Throws "<layout>: <name> not found!!!" for a name that is not there.
    platform::DisplayObject* getChild(const std::string& name) const;
    platform::DisplayObject* findChild(const std::string& name) const;  // nullptr instead
    LayoutNode* getGroup(const std::string& name) const;                // a child that is a group of the layout
    const Layer* getLayer(const std::string& name) const;               // what the object of this name was made from
    // Another object is known by this name from now on. What is seen stays.
    void repalceChild(const std::string& name, platform::DisplayObject* object);
    const std::map<std::string, platform::Ref<platform::DisplayObject>>& getChildrenDictionary() const {
        return childrenDict;
    }

    void centering();  // its 0, 0 goes to the middle of what it holds; nothing moves on the screen

    const std::string loadPath;  // the layout's name
    const std::shared_ptr<const Layout> layers;

protected:
    void onRemove() override;

private:
    std::map<std::string, platform::Ref<platform::DisplayObject>> childrenDict;
};

}  // namespace app
