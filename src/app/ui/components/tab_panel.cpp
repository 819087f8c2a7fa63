#include "app/ui/components/tab_panel.h"

#include "app/lib/image.h"
#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/ui/component/button.h"

namespace app {

using platform::Group;
using platform::Rect;
namespace screen = lib::screen;

namespace {

constexpr char layoutFile[] = "assets/images/scene/select/tabs/layout.json";
constexpr int numDrawn = 5;              // the others are plain squares
constexpr double tabWidth = 168, tabHeight = 152;
constexpr double hidden = 40;            // of a tab, beyond the edge of the screen
constexpr double standsOut = 24, iconOffset = 10;

}  // namespace

TabPanel::TabPanel(std::function<void()> tapSound, const std::vector<int>& ids)
    : tabIds(ids), uiMgr(std::make_unique<PsdUiManager>(this, layoutFile)) {
    for (int number = 1; number <= static_cast<int>(tabIds.size()); ++number) {
        Group* button = placeOf(number);
        Tab& tab = tabs.emplace_back(Tab{button, button->x(), {}, {}});
        if (number <= numDrawn) dress(tab, number);
        else addSquare(button, number);
        button->name = "list " + std::to_string(tabIds[static_cast<std::size_t>(number - 1)]);
        auto press = [this, tapSound, id = tabIds[static_cast<std::size_t>(number - 1)]](platform::TouchEvent&) {
            if (tapSound) tapSound();
            if (id == currentId) return;
            setCurrent(id);
            if (onSelect) onSelect(id);
        };
        PsdUiManager::addButtonEventListeners(button, press, nullptr);
        lib::Component::get<lib::Button>(button)->overScale = 1;
    }
    setPosition(screen::L - hidden, screen::CY - tabHeight * static_cast<double>(tabs.size()) / 2);
}

TabPanel::~TabPanel() = default;

Group* TabPanel::placeOf(int number) {
    if (number <= numDrawn) return static_cast<Group*>(uiMgr->getChild({"group", "car" + std::to_string(number)}));
    const Group* above = tabs.back().button;
    auto place = add<Group>();
    place->setPosition(above->x(), above->y() + tabHeight);
    lib::Component::add<lib::Button>(place);
    return place;
}

void TabPanel::dress(Tab& tab, int number) {
    const std::string paper = lib::image("/scene/select/tabs/images/paper-1.png");
    const std::string icon = lib::image("/scene/select/tabs/images/icon-" + std::to_string(number) + ".png");
    auto look = [&](double alpha, double offset) {
        auto group = tab.button->add<Group>();
        group->insert(image::newImageRect(paper));
        auto sign = image::newImageRect(icon);
        sign->setX(offset);
        group->insert(sign);
        group->setAlpha(alpha);
        return group;
    };
    tab.waiting = look(0.8, 2 * iconOffset);
    tab.chosen = look(1, iconOffset);
}

void TabPanel::addSquare(Group* button, int number) {
    button->add<Rect>(tabWidth, tabHeight)->setFillColor(number == numDrawn + 1 ? platform::Color{1, 0, 0, 0.25f}
                                                                          : platform::Color{0, 1, 0, 0.25f});
}

void TabPanel::setCurrent(int tabId) {
    currentId = tabId;
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        const bool isCurrent = tabIds[i] == tabId;
        tabs[i].button->setX(tabs[i].restingX + (isCurrent ? standsOut : 0));
        if (!tabs[i].chosen) continue;
        tabs[i].chosen->setVisible(isCurrent);
        tabs[i].waiting->setVisible(!isCurrent);
    }
}

}  // namespace app
