#pragma once

#include <unordered_map>

#include "lib/system/touch_manager.h"

namespace lib {

// Notes on which object each real finger came down. Made-up touches (ids below 1) are not counted.
class TouchRecordMgr {
public:
    // Counts the touches that no object takes. With debug on, the number is written on the screen.
    void start(bool debug);

    void mark(const platform::TouchEvent& event);
    void forget(platform::TouchId id);
    // Notes every touch of the listener on its way.
    TouchListener createFunctionListener(TouchListener listener);

    int getAllTouchCount() const { return static_cast<int>(idToTargets.size()); }
    int getTargetTouchCount(const platform::DisplayObject* target) const;

private:
    void showTouches();

    std::unordered_map<platform::TouchId, const platform::DisplayObject*> idToTargets;
};

TouchRecordMgr& touchRecordMgr();

}  // namespace lib
