#pragma once

#include <functional>
#include <optional>
#include <unordered_map>
#include <vector>

#include "lib/system/touch_manager.h"

namespace lib {

// Notes on which object each real finger came down, and its latest event. Made-up touches (ids below 1) are not counted.
class TouchRecordMgr {
public:
    // Whether a finger that came down on `recorded` counts for `asked`. Without one, they must be the same.
    using Compare = std::function<bool(const platform::DisplayObject* recorded, const platform::DisplayObject* asked)>;

    // Counts the touches that no object takes. With debug on, the number is written on the screen.
    void start(bool debug);

    void mark(const platform::TouchEvent& event);
    void forget(platform::TouchId id);
    void eventTrack(const platform::TouchEvent& event);
    // Notes every touch of the listener on its way. With a filter, the listener hears it only while fewer than two
    // fingers pass that.
    TouchListener createFunctionListener(TouchListener listener, Compare filter = {});

    int getAllTouchCount() const { return static_cast<int>(idToTargets.size()); }
    int getTargetTouchCount(const platform::DisplayObject* target, const Compare& compare = {}) const;
    std::vector<platform::TouchEvent> getTargetTouchEvents(const platform::DisplayObject* target,
                                                           const Compare& compare = {}) const;

private:
    void showTouches();

    struct Finger {
        platform::Ref<platform::DisplayObject> target;
        std::optional<platform::TouchEvent> latest;  // of listeners that are noted
    };
    std::vector<const Finger*> fingersOn(const platform::DisplayObject* target, const Compare& compare) const;

    std::unordered_map<platform::TouchId, Finger> idToTargets;
};

TouchRecordMgr& touchRecordMgr();

}  // namespace lib
