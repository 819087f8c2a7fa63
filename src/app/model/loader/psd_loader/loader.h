#pragma once

#include <memory>
#include <string>

#include "app/model/loader/psd_loader/layout_node.h"

// Builds the parts of a screen from its layout: a "layout.json" with an "images" folder beside it. A layout is named by its
// folder in assets/psd, or by the path of its JSON file.
namespace app::layout_loader {

platform::Ref<LayoutNode> createLayoutNode(const std::string& name);
std::string getImagePath(const std::string& name);  // the folder of its images, with a "/" at its end

// Another object of a layer, inserted nowhere.
platform::Ref<platform::DisplayObject> clone(const std::string& layoutName, const Layer& layer);

}  // namespace app::layout_loader
