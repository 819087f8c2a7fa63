#pragma once

#include <string>

#include "app/model/loader/psd_loader/layout_node.h"

// Builds the parts of a screen from its layout: a "layout.json" with an "images" folder beside it. A layout is named by
// its folder in assets/psd, or by the path of its JSON file.
//
// A layer's settings: load=0 (not built), hide=1, button=1, rect=COLOUR, placeholder=1 (an empty group), ext=jpg,
// ref=LAYOUT,IMAGE (the image of another layout), bkg=1 (covers the screen), flipX=1, offsetX, offsetY, hit=1 (a hidden
// rectangle takes touches), anchor=L,R,T,B (keeps its distance to these edges of the screen).
namespace app::layout_loader {

// `data`: a layout that is decoded already, in place of the one in the file.
platform::Ref<LayoutNode> createLayoutNode(const std::string& name, std::shared_ptr<const Layout> data = nullptr);
// Builds the node's object of this name once more. It is inserted nowhere.
platform::Ref<platform::DisplayObject> clone(const LayoutNode& node, const std::string& name);
// The file of the image that this object shows or, as a placeholder, stands for.
std::string getFilePath(const LayoutNode& node, const std::string& name);
void loadAhead(const std::string& name);  // reads its pictures beside the game, for whoever builds it soon
std::string getImagePath(const std::string& name);  // the folder of its images, with a "/" at its end

}  // namespace app::layout_loader
