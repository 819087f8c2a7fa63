#include "config/game.h"

#include <cstdio>

#include "config/startup.h"
#include "platform/files/files.h"
#include "platform/program/events.h"

namespace config {

bool startGame(const platform::Settings& settings) {
    // Two games would write over each other's files. An impatient second click starts nothing.
    platform::files::setFolder(platform::Folder::documents, settings.documentsFolder);
    if (!platform::files::claim(platform::Folder::documents)) {
        std::fprintf(stderr, "Pomi Rollway is running already.\n");
        return false;
    }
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
