#pragma once

#include "platform/display/display.h"

namespace app {

namespace parts {
class Base;
}

// What a bench asks of the page that it lies on.
class BenchPage : public platform::Group {
public:
    virtual void showOrHidePlayModeButtons(bool show) = 0;
    virtual void setStartButtonVisible(bool) {}  // a course can be started once it is complete
    virtual bool isCovered() const = 0;          // by a popup, the marble wizard or a part on its way out of a strip

    // Lets the player fill a launcher with marbles: this one, or that of a new creation.
    virtual void onMarbleLauncherSelect(parts::Base* editedLauncher) {}

protected:
    ~BenchPage() override = default;
};

}  // namespace app
