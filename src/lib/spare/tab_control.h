#pragma once

#include <functional>
#include <vector>

#include "lib/ui/component.h"

namespace lib {

// Exactly one chosen tab among several.
class TapControl : public Component {
public:
    using Tab = platform::DisplayObject;
    struct Params {
        std::vector<platform::Ref<Tab>> tabs;  // default: the target's children
        platform::TouchPhase triggerPhase = platform::TouchPhase::began;
        Tab* currentTab = nullptr;  // default: the first
        // Answers whether the touch is taken. isFake: chosen by the program.
        std::function<bool(Tab* tab, Tab* previous, bool isFake)> onTriggered;
        std::function<void(Tab* tab, Tab* previous)> otherTabsCall;  // for each tab that is not chosen
    };
    TapControl(platform::DisplayObject* target, Params params);

    void selectTab(Tab* tab);
    Tab* getCurrentTab() const { return currentTab.get(); }
    Tab* getPreviousTab() const { return previousTab.get(); }
    void enable() override;
    void disable() override;

private:
    bool trigger(Tab* tab, bool isFake);

    Params params;
    platform::Weak<Tab> currentTab, previousTab;
};

}  // namespace lib
