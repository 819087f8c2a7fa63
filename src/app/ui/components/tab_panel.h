#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/ui/psd_ui_manager.h"
#include "platform/display/shapes.h"

namespace app {

// The tabs at the left edge of a screen with several lists. The current one is the brightest and stands out.
class TabPanel : public platform::Group {
public:
    TabPanel(std::function<void()> tapSound, const std::vector<int>& tabIds);

    std::function<void(int tabId)> onSelect;  // the player pressed another one; it is current already

    const std::vector<int> tabIds;
    int current() const { return currentId; }
    void setCurrent(int tabId);

protected:
    ~TabPanel() override;

private:
    struct Tab {
        platform::Group* button;
        double restingX;
        platform::Ref<platform::Group> chosen, waiting;  // its two looks; none for a plain square
    };
    platform::Group* placeOf(int tabId);
    void dress(Tab& tab, int number);
    void addSquare(platform::Group* button, int number);

    std::unique_ptr<PsdUiManager> uiMgr;
    std::vector<Tab> tabs;
    int currentId = 0;
};

}  // namespace app
