#pragma once

#include <map>
#include <string>

#include "platform/display.h"
#include "platform/json.h"

namespace app {

// One layer of a screen layout, decoded. What the designer wrote into its name stands in `setting`.
struct Layer {
    std::string key;  // the name of its object
    std::map<std::string, std::string> setting;
    std::string type;  // base name of its image
    double x = 0, y = 0, width = 0, height = 0, xScale = 0, yScale = 0;  // scales of 0: none
    bool isGroup = false;
    std::vector<Layer> children;  // in the order in which they are built

    std::string get(const std::string& name) const;  // "" when it is not set
    bool has(const std::string& name) const { return setting.contains(name); }
    bool is(const std::string& name) const { return get(name) == "1"; }
};

// A group of a screen layout, with its parts by name.
class LayoutNode : public platform::Group {
public:
    Layer info;            // the root's is empty
    std::string loadPath;  // the layout's name

    // The first object of a name keeps it: a second one is dropped.
    bool addChild(const std::string& name, platform::DisplayObject* object);
    // Throws "<layout>: <name> not found!!!" for a name that is not there.
    platform::DisplayObject* getChild(const std::string& name) const;
    platform::DisplayObject* findChild(const std::string& name) const;  // nullptr instead
    const std::map<std::string, platform::Ref<platform::DisplayObject>>& getChildrenDictionary() const { return children; }

private:
    std::map<std::string, platform::Ref<platform::DisplayObject>> children;
};

}  // namespace app
