#include "app/ui/status/sheet_popup.h"

#include "app/lib/scene_helper.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/touch_blocker.h"

namespace app {

using platform::TouchEvent;
namespace screen = lib::screen;

SheetPopup::SheetPopup(MyScene& scene, const std::string& layoutName, std::function<void()> onClose) : scene(scene) {
    auto dimming = add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
    dimming->setFillColor({0.2f, 0.2f, 0.2f, 0.65f});
    lib::addTouchBlocker(dimming);
    lib::addTapBlocker(dimming);

    uiMgr = std::make_unique<PsdUiManager>(this, layoutName);
    uiMgr->layout->setPosition(screen::CX, screen::CY);
    uiMgr->registerButton({"group", "close"}, [&scene](TouchEvent&) { scene.sndMgr->tap(); },
                          [this, onClose = std::move(onClose)](TouchEvent&) {
                              if (onClose) onClose();
                              close();
                          });
    controller = std::make_unique<lib::PopupController>(scene.transMgr, this, uiMgr->layout);
}

platform::Ref<platform::Container> SheetPopup::addWindow() {
    platform::DisplayObject* frame = uiMgr->getChild({"group", "frame"});
    auto window = platform::make<platform::Container>(frame->width(), frame->height());
    window->setPosition(frame->position());
    platform::Group* sheet = frame->parent();
    sheet->insert(sheet->indexOf(frame) + 1, window);
    return window;
}

void SheetPopup::popup(std::function<void()> onOpened) { controller->popup({.callback = std::move(onOpened)}); }

void SheetPopup::close() {
    controller->onClose([this] { removeSelf(); });
}

}  // namespace app
