#pragma once

#include "app/ui/status/sheet_popup.h"

namespace app {

// Lets the player choose the look of a run.
class ThemeSelectPage : public SheetPopup {
public:
    ThemeSelectPage(MyScene& scene, bool isBuildInDarkMode, std::function<void(const std::string& theme)> onSelect,
                    std::function<void()> onClose = {});
    static void loadAhead();  // its pictures, for who is about to open it
};

}  // namespace app
