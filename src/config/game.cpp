#include "config/game.h"

#include "config/startup.h"
#include "platform/program/events.h"

namespace config {

bool startGame(const platform::Settings& settings) {
    if (!platform::loop().start(settings)) return false;
    platform::SystemEvent started{platform::SystemEvent::Type::start, {}};
    platform::programEvents().dispatchToAll(started);
    return startUp();
}

void endGame() {
    platform::loop().quit();  // whoever has something to keep is told
    platform::loop().end();
}

}  // namespace config
