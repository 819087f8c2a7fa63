#include "app/ui/status/sheet_popup.h"

#include "app/lib/scene_helper.h"

namespace app {

using platform::TouchEvent;

SheetPopup::SheetPopup(MyScene& scene, const std::string& layoutName, std::function<void()> onClose)
    : Popup({.transMgr = &scene.transMgr, .dimming = 0.65}),
      scene(scene),
      uiMgr(std::make_unique<PsdUiManager>(selectGroup, layoutName)) {
    uiMgr->registerButton({"group", "close"}, [&scene](TouchEvent&) { scene.sndMgr->tap(); },
                          [this, onClose = std::move(onClose)](TouchEvent&) {
                              if (onClose) onClose();
                              close();
                          });
}

platform::Ref<platform::Container> SheetPopup::addWindow() {
    platform::DisplayObject* frame = uiMgr->getChild({"group", "frame"});
    auto window = platform::make<platform::Container>(frame->width(), frame->height());
    window->setPosition(frame->position());
    platform::Group* sheet = frame->parent();
    sheet->insert(sheet->indexOf(frame) + 1, window);
    return window;
}

}  // namespace app
