#pragma once

#include "app/ui/status/sheet_popup.h"

namespace app {

// The machine has done what it was built for. Shows the first three marbles that arrived.
class MissionComplete : public SheetPopup {
public:
    // marblesGroup: of the score board, a number and a slot for each marble; it may be missing.
    MissionComplete(MyScene& scene, platform::Group* marblesGroup, std::function<void()> onClose = {});

    static void loadAhead();  // for whoever opens one soon

    int numMarbles() const { return marbles; }

private:
    int marbles = 0;
};

}  // namespace app
