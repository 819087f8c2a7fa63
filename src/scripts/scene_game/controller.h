#pragma once

#include "lib/system/transition_manager.h"
#include "lib/ui/ui.h"

namespace scripts {

// Two buttons to drive with, that slide out of sight together.
class Controller : public platform::Group {
public:
    Controller(lib::TransitionManager& transMgr, lib::ui::PushButton::Handler onTouch);

    void cancelAll();  // as if the fingers had been taken away
    void hide();
    void show();

    platform::Ref<lib::ui::PushButton> controlLeft, controlRight;

private:
    void slide(double y);

    lib::TransitionManager& transMgr;
    double shownY;
    bool isHidden = false;
};

}  // namespace scripts
