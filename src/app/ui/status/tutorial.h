#pragma once

#include "app/ui/status/sheet_popup.h"

namespace app {

// A film that shows how to build.
class Tutorial : public SheetPopup {
public:
    explicit Tutorial(MyScene& scene, std::function<void()> onClose = {});
    static void loadAhead();  // its pictures, for who is about to open it
};

}  // namespace app
