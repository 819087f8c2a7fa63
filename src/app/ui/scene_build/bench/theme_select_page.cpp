#include "app/ui/scene_build/bench/theme_select_page.h"

#include "app/lib/scene_helper.h"
#include "app/model/loader/psd_loader/layout_node.h"

namespace app {

using platform::Group;
using platform::TouchEvent;

ThemeSelectPage::ThemeSelectPage(MyScene& scene, bool isBuildInDarkMode,
                                 std::function<void(const std::string& theme)> onSelect, std::function<void()> onClose)
    : SheetPopup(scene, "assets/images/scene/work_bench/theme_select/layout.json", std::move(onClose)) {
    name = "themes";
    auto* cells = static_cast<Group*>(uiMgr->getChild({"group", "cells"}));
    for (int i = 0; i < cells->numChildren(); ++i) {
        // The first picture bears the theme's name. The second, where there is one, is the same theme by night.
        auto* cell = static_cast<Group*>(cells->child(i));
        platform::DisplayObject* dark = cell->child(1);
        if (dark) dark->setVisible(isBuildInDarkMode);
        std::string theme = (dark && isBuildInDarkMode ? dark : cell->child(0))->name;
        uiMgr->registerButton({"group", "cells", cell->name}, [&scene](TouchEvent&) { scene.sndMgr->tap(); },
                              [this, theme, onSelect](TouchEvent&) {
                                  this->scene.sndMgr->changeCommonBg(this->scene.timerMgr, "build_" + theme);
                                  onSelect(theme);
                                  close();
                              });
    }
}

}  // namespace app
