#include "lib/game/action/action_object.h"

#include "lib/game/action/action_manager.h"
#include "lib/system/logger.h"

namespace lib {

void Action::doStart() {
    Logger("action-" + actionName).debug("start");
    mustHappen = true;
    start();
}

void Action::over() {
    if (ended) return;
    Logger("action-" + actionName).debug("over");
    ended = true;
    std::shared_ptr<Action> kept = shared_from_this();
    onDestroy();
    if (manager) manager->finishAction(this);
}

void Action::removeSelf() {
    manager = nullptr;  // it may be on its way out, whatever this action still does
    if (ended) return;
    ended = true;
    onDestroy();
}

}  // namespace lib
