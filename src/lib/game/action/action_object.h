#pragma once

#include <memory>
#include <string>

namespace lib {

class ActionManager;

// A piece of work that may take time. It ends with over(), which starts the next one.
class Action : public std::enable_shared_from_this<Action> {
public:
    virtual ~Action() = default;

    const std::string& name() const { return actionName; }
    bool isOverred() const { return ended; }
    enum class Interrupt { none, wanted, high };  // high: the request had something to say
    Interrupt todoInterrupt = Interrupt::none;     // a newer request waits

    virtual void start() {}
    // Once, when a newer request arrives while this one runs. By default it gives way at once.
    virtual void onInterrupt(const std::string& argument) { over(); }
    virtual void onDestroy() {}  // releases what it holds
    virtual void onRemove() {}   // a newer request took its place before it started

    void over();  // a second call does nothing
    void removeSelf();

private:
    friend class ActionManager;
    void doStart();

    ActionManager* manager = nullptr;
    std::string actionName;
    bool mustHappen = false;  // it has started: no newer request drops it
    bool wasInterrupted = false, ended = false;
};

}  // namespace lib
