#include "config/game.h"

#include <cstdio>

#include "config/startup.h"
#include "lib/system/app_config.h"
#include "lib/system/platform.h"
#include "lib/system/settings.h"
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
    platform::Settings screen = settings;
    screen.isPhone = [] {
        lib::appConfig().deviceClass = lib::settings().deviceClass;
        return lib::pf::isPhone();
    };
    if (!platform::loop().start(screen)) return false;
    platform::SystemEvent started{platform::SystemEvent::Type::start, {}};
    platform::programEvents().dispatchToAll(started);
    return startUp();
}

void endGame() {
    platform::loop().quit();  // whoever has something to keep is told
    platform::loop().end();
}

}  // namespace config
