#include "lib/spare/tab_control.h"

#include "lib/graphics/display_ext.h"

namespace lib {

using platform::TouchEvent;

TapControl::TapControl(platform::DisplayObject* target, Params given) : Component(target), params(std::move(given)) {
    if (params.tabs.empty()) params.tabs = groupToArray(dynamic_cast<platform::Group*>(target));
    if (!params.currentTab && !params.tabs.empty()) params.currentTab = params.tabs.front();
    trigger(params.currentTab, true);
    previousTab = currentTab;
}

void TapControl::enable() {
    for (const auto& tab : params.tabs)
        tab->listen<TouchEvent>(this, [self = platform::Ref(this), tab = tab.get()](TouchEvent& event) {
            if (tab == self->getCurrentTab()) return true;
            return event.phase == self->params.triggerPhase && self->trigger(tab, false);
        });
}

void TapControl::disable() {
    for (const auto& tab : params.tabs) tab->unlisten<TouchEvent>(this);
}

void TapControl::selectTab(Tab* tab) { trigger(tab, true); }

bool TapControl::trigger(Tab* tab, bool isFake) {
    if (!tab || tab == getCurrentTab()) return false;
    previousTab = currentTab;
    currentTab = tab;
    Tab* previous = previousTab.get();
    bool isTaken = params.onTriggered && params.onTriggered(tab, previous, isFake);
    if (params.otherTabsCall)
        for (const auto& other : params.tabs)
            if (other != tab) params.otherTabsCall(other, previous);
    return isTaken;
}

}  // namespace lib
