#pragma once

#include <functional>
#include <unordered_map>
#include <vector>

#include "platform/display/display.h"
#include "platform/input/touch.h"

namespace lib {

using TouchListener = std::function<bool(platform::TouchEvent&)>;

// Sees the touches of an object before its listeners do, and may keep them from those.
class GestureMgr : public platform::Object {
public:
    virtual platform::DisplayObject* view() const = 0;
    virtual void touch(platform::TouchEvent& event) = 0;  // every one of them counts as taken

    bool shouldDelayBeganTouches = false;  // the listeners don't hear "began" and "moved"
    bool shouldDelayEndedTouches = false;  // nor "ended" and "cancelled"
};

// Says which object follows which finger.
//
// An object that registers here gets its touches through the manager, and may take a finger (setFocus): from then on
// the finger's events reach it wherever the finger goes, with `isFocused` set. Every finger has at most one owner, and
// several fingers may have different ones. Letting a finger go (unsetFocus) leaves it to whoever it is over: this is
// how a cell hands a swipe to the strip beneath it.
//
// This focus is weaker than the stage's own (platform::touches().setFocus): something laid over the owner that takes
// the touch keeps the event from it. See touchBlocker().
class TouchManager {
public:
    TouchManager();
    ~TouchManager();

    // A listener is known by its key. It answers true when it takes the event.
    void registerObject(platform::DisplayObject* object, const void* key, TouchListener listener);
    // The object's touches go to `listener->touch(event)` as long as the listener lives. It is its own key.
    template <class Kind>
    void registerObject(platform::DisplayObject* object, Kind* listener) {
        registerObject(object, listener, [weak = platform::Weak(listener)](platform::TouchEvent& event) {
            platform::Ref<Kind> kept(weak.get());
            return kept && kept->touch(event);
        });
    }
    // The listener is told "cancelled" for every finger that the object owns. It gives them back itself.
    void unregister(platform::DisplayObject* object, const void* key);

    // Works until it is gone. An object has at most one: a second one is an error, and throws.
    void registerGestureMgr(GestureMgr* manager);

    void setFocus(platform::DisplayObject* object, platform::TouchId id);
    void unsetFocus(platform::TouchId id);  // whoever the owner is
    bool canFocus(platform::TouchId id, const platform::DisplayObject* object) const;  // free, or the object's own
    platform::DisplayObject* getFocusTarget(platform::TouchId id) const;
    std::vector<platform::TouchId> getActiveTouches(const platform::DisplayObject* object) const;

    // Tells the owner of the event's finger that its touch is over.
    void cancelTouch(const platform::TouchEvent& event);
    void clearAllFocus();
    void cleanUp();  // forgets every object and every finger; each scene does it when it starts to hide

private:
    struct Listener;
    struct Record;

    bool handle(platform::TouchEvent& event);
    bool tell(platform::DisplayObject* object, platform::TouchEvent& event);
    bool holdsBack(Record& record, platform::TouchEvent& event, bool& handled);
    std::shared_ptr<Record> recordOf(const platform::DisplayObject* object) const;
    std::shared_ptr<Record> recordFor(platform::DisplayObject* object);  // made when there is none

    std::unordered_map<const platform::DisplayObject*, std::shared_ptr<Record>> records;
    std::unordered_map<platform::TouchId, platform::Weak<platform::DisplayObject>> owners;
};

TouchManager& touchManager();

}  // namespace lib
