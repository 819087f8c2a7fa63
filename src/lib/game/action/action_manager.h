#pragma once

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "lib/game/action/action_object.h"

namespace lib {

// Runs one action at a time for one owner. One more may wait; a newer request takes its place and asks the running one,
// once, to give way.
class ActionManager {
public:
    // The parameters are those of the request.
    using Factory = std::function<std::unique_ptr<Action>(const std::any& parameters)>;

    ActionManager();  // knows the ready-made ones (system_actions.h)
    ActionManager(const ActionManager&) = delete;
    ActionManager& operator=(const ActionManager&) = delete;
    ~ActionManager();

    void registerAction(const std::string& name, Factory factory);
    // Throws when nobody registered the name.
    void setNextAction(const std::string& name, const std::string& interruptArgument = "",
                       const std::any& parameters = {});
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
