#pragma once

#include <memory>

#include "lib/system/transition_manager.h"
#include "platform/display/display.h"

namespace app {

class MachineManager;
class MarbleFlights;
namespace parts {
class Base;
}

// Shows what became of the marbles of a run, one slot for each. It waits beside the screen until there is one.
class MarbleBoard : public platform::Group {
public:
    MarbleBoard(MachineManager& mgr, platform::Group* parent);

    // The marble's copy flies from `source`, or from the marble itself, to its slot.
    virtual void update(parts::Base* marble, platform::DisplayObject* source = nullptr) = 0;
    int countMarbles() const { return index; }
    platform::Group* getMarblesGroup() const { return bigGroup.get(); }  // the slots
    void show();
    virtual void hide();       // slides away, then is empty
    virtual void clearSelf();  // is empty at once

protected:
    ~MarbleBoard() override;
    void setPlaces(platform::Point shown, platform::Point hidden);

    const double size;  // on phones and in small windows the boards are larger
    platform::Ref<platform::Group> bigGroup;  // lies where the board puts it
    std::unique_ptr<MarbleFlights> flights;
    int index = 0;  // marbles so far
    bool isShowed = false;

private:
    void slideTo(platform::Point place, std::function<void()> then = nullptr);
    platform::Point initPos, hidePos;
    lib::TransitionManager transMgr;
};

}  // namespace app
