#include "config/game.h"

#include "lib/graphics/shader.h"
#include "platform/events.h"

namespace config {

bool startGame(const platform::Settings& settings) {
    lib::defineEffects();
    if (!platform::loop().start(settings)) return false;
    platform::SystemEvent started{platform::SystemEvent::Type::start, {}};
    platform::programEvents().dispatchToAll(started);
    return true;
}

void endGame() { platform::loop().end(); }

}  // namespace config
