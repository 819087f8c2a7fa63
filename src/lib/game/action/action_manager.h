#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/timer.h"

namespace lib {

class ActionManager;

// A piece of work that may take time. It ends with over(), which starts the next one.
class Action : public std::enable_shared_from_this<Action> {
public:
    virtual ~Action() = default;

    const std::string& name() const { return actionName; }
    bool isOverred() const { return ended; }
    bool todoInterrupt = false;  // a newer request waits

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

// Runs one action at a time for one owner. One more may wait; a newer request takes its place and asks the running one,
// once, to give way.
class ActionManager {
public:
    using Factory = std::function<std::unique_ptr<Action>()>;

    ActionManager() = default;
    ActionManager(const ActionManager&) = delete;
    ActionManager& operator=(const ActionManager&) = delete;
    ~ActionManager();

    void registerAction(const std::string& name, Factory factory);
    // Throws when nobody registered the name.
    void setNextAction(const std::string& name, const std::string& interruptArgument = "");
    void setNextAction(const std::string& name, std::unique_ptr<Action> action,
                       const std::string& interruptArgument = "");
    void clearQueue();
    int size() const { return static_cast<int>(actionQueue.size()); }

private:
    friend class Action;
    void finishAction(Action* action);
    void startHead();

    std::map<std::string, Factory> actions;
    std::vector<std::shared_ptr<Action>> actionQueue;  // the first one runs
};

}  // namespace lib
