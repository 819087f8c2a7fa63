#pragma once

#include <map>
#include <vector>

#include "lib/ui/handlers.h"
#include "platform/display/display.h"
#include "platform/input/touch.h"

namespace lib {

// Lets several fingers drag several objects at once: each follows its finger at whatever zoom it is shown. What lies
// beneath hears of a finger that comes down, too.
class MTouchDragger {
public:
    MTouchDragger() = default;
    ~MTouchDragger();
    MTouchDragger(const MTouchDragger&) = delete;
    MTouchDragger& operator=(const MTouchDragger&) = delete;

    void addObject(platform::DisplayObject* object);
    void removeObject(platform::DisplayObject* object);
    const std::vector<platform::Ref<platform::DisplayObject>>& getObjects() const { return dragObjects; }

    // Every event of a finger, after the move. Its target is the object; a cancelled finger tells "ended".
    Handlers<platform::TouchEvent&> onDrag;

private:
    struct Finger {
        platform::DisplayObject* object;
        platform::Point last;
    };
    bool touch(platform::DisplayObject* object, platform::TouchEvent& event);

    std::vector<platform::Ref<platform::DisplayObject>> dragObjects;
    std::map<platform::TouchId, Finger> fingers;
};

}  // namespace lib
