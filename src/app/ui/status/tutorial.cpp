#include "app/ui/status/tutorial.h"

#include "app/lib/scene_helper.h"
#include "app/lib/skel_helper/skel_animation.h"
#include "lib/system/platform.h"

namespace app {

Tutorial::Tutorial(MyScene& scene, std::function<void()> onClose) : SheetPopup(scene, "help", std::move(onClose)) {
    constexpr double beforeFilm = 300;
    name = "help page";
    auto film = SkelAnimation::create(lib::pf::isPhone() ? "help_phone" : "help");  // parts come from elsewhere there
    addWindow()->insert(film);
    scene.timerMgr.setTimeout(beforeFilm, [film] {
        if (!film->isRemoved()) film->play(0, "animation", {.loop = true});
    });
}

}  // namespace app
