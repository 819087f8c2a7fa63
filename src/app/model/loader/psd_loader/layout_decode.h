#pragma once

#include <memory>
#include <string>

#include "app/model/loader/psd_loader/layout_node.h"

namespace app {

// The layers of a layout file in the order in which they are built, with their settings unpacked and their places
// anchored to the edges of the screen. Each file is read once while somebody uses it; in test mode, every time.
std::shared_ptr<const Layout> decodeLayout(const std::string& jsonPath);

}  // namespace app
