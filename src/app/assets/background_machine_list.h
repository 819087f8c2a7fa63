#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/ui/scene_build/pages/preview_page.h"

namespace app {

class MyScene;

// The machines of which one may run behind a screen: "home", "select" or "gallery". The game brings some for the first.
std::map<std::string, std::vector<PreviewPage::Entry>>& backgroundMachineList();

// Puts one of them on top of the screen's view and starts it a little later. nullptr when there is none. The screen
// removes it when it begins to hide: the next one has the physics to itself.
platform::Ref<PreviewPage> addBackgroundMachine(MyScene& scene, const std::string& screen);

}  // namespace app
