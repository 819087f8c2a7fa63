#include "app/ui/status/tutorial.h"

#include "app/lib/scene_helper.h"
#include "app/lib/skel_helper/skel_animation.h"

namespace app {

Tutorial::Tutorial(MyScene& scene, std::function<void()> onClose) : SheetPopup(scene, "help", std::move(onClose)) {
    constexpr double beforeFilm = 300;
    name = "help page";
    platform::DisplayObject* frame = uiMgr->getChild({"group", "frame"});
    auto window = platform::make<platform::Container>(frame->width(), frame->height());
    window->setPosition(frame->position());
    platform::Group* sheet = frame->parent();
    sheet->insert(sheet->indexOf(frame) + 1, window);
    auto film = SkelAnimation::create("help");
    window->insert(film);
    scene.timerMgr.setTimeout(beforeFilm, [film] {
        if (!film->isRemoved()) film->play(0, "animation", {.loop = true});
    });
}

}  // namespace app
