#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/ui/psd_ui_manager.h"
#include "lib/ui/popup.h"

namespace app {

class MyScene;

// A sheet over the dimmed screen, built from a layout whose "group" holds a "close" button. Whoever makes it puts it
// into the scene's view and opens it.
class SheetPopup : public lib::Popup {
protected:
    SheetPopup(MyScene& scene, const std::string& layoutName, std::function<void()> onClose = {});

    // Shows its content through the layout's "frame": it is as large, and stands in its place.
    platform::Ref<platform::Container> addWindow();

    MyScene& scene;
    std::unique_ptr<PsdUiManager> uiMgr;
};

}  // namespace app
