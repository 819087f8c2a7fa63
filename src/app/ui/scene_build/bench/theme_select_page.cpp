#include "app/ui/scene_build/bench/theme_select_page.h"

#include "app/lib/scene_helper.h"
#include "app/model/loader/psd_loader/layout_node.h"
#include "app/model/loader/psd_loader/loader.h"
#include "app/ui/scene_build/bench/bench_background.h"
#include "app/ui/scene_build/records/bench_theme.h"

namespace app {

using platform::Group;
using platform::TouchEvent;

namespace {
constexpr char themesLayout[] = "assets/images/scene/work_bench/theme_select/layout.json";
}

void ThemeSelectPage::loadAhead() { layout_loader::loadAhead(themesLayout); }

ThemeSelectPage::ThemeSelectPage(MyScene& scene, bool isBuildInDarkMode,
                                 std::function<void(const std::string& theme)> onSelect, std::function<void()> onClose)
    : SheetPopup(scene, themesLayout, std::move(onClose)) {
    name = "themes";
    auto* cells = static_cast<Group*>(uiMgr->getChild({"group", "cells"}));
    for (int i = 0; i < cells->numChildren(); ++i) {
        // The first picture bears the theme's name. The second, where there is one, is the same theme by night.
        auto* cell = static_cast<Group*>(cells->child(i));
        platform::DisplayObject* dark = cell->child(1);
        if (dark) dark->setVisible(isBuildInDarkMode);
        std::string theme = (dark && isBuildInDarkMode ? dark : cell->child(0))->name;
        auto press = [&scene, theme](TouchEvent&) {
            scene.sndMgr->tap();
            if (const BenchTheme* look = findBenchTheme(theme)) BenchBackground::loadAhead(*look);
        };
        uiMgr->registerButton({"group", "cells", cell->name}, press,
                              [this, theme, onSelect](TouchEvent&) {
                                  this->scene.sndMgr->changeCommonBg(this->scene.timerMgr, "build_" + theme);
                                  onSelect(theme);
                                  close();
                              });
    }
}

}  // namespace app
