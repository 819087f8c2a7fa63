#include "app/ui/status/tutorial.h"

#include "app/lib/scene_helper.h"
#include "app/lib/skel_helper/skel_animation.h"
#include "app/model/loader/psd_loader/loader.h"
#include "lib/system/platform.h"
#include "platform/drawing/load_ahead.h"

namespace app {

namespace {

constexpr char helpLayout[] = "help";
std::string helpFilm() { return lib::pf::isPhone() ? "help_phone" : "help"; }  // parts come from elsewhere there

}  // namespace

void Tutorial::loadAhead() {
    layout_loader::loadAhead(helpLayout);
    platform::loadFoldersAhead({"assets/skel/shape/" + helpFilm() + "/images"});
}

Tutorial::Tutorial(MyScene& scene, std::function<void()> onClose) : SheetPopup(scene, helpLayout, std::move(onClose)) {
    constexpr double beforeFilm = 300;
    name = "help page";
    auto film = SkelAnimation::create(helpFilm());
    addWindow()->insert(film);
    scene.timerMgr.setTimeout(beforeFilm, [film] {
        if (!film->isRemoved()) film->play(0, "animation", {.loop = true});
    });
}

}  // namespace app
