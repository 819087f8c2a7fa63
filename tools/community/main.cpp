// community [HOW [OPERATION]]: the game with a server beside it, so that the machines of other children are there. See
// community_server.h for how it can behave. Saves and settings are those of a player of its own.
#include <cstdio>
#include <filesystem>

#include "community_server.h"
#include "config/game.h"
#include "lib/system/settings.h"
#include "platform/files/files.h"

int main(int count, char** arguments) {
    std::filesystem::path home = std::filesystem::temp_directory_path() / "pomi_rollway_community";
    platform::Settings settings;
    for (auto [name, folder] : {std::pair("documents", &settings.documentsFolder),
                                {"temporary", &settings.temporaryFolder},
                                {"caches", &settings.cachesFolder},
                                {"pictures", &settings.picturesFolder}}) {
        *folder = home / name;
        std::filesystem::create_directories(*folder);
    }
    if (!config::startGame(settings)) return 1;
    CommunityServer server(platform::files::folderPath(platform::Folder::resource), lib::settings().accessKey,
                           lib::settings().signatureWord);
    if (count > 1) server.behave(arguments[1], count > 2 ? arguments[2] : "");
    server.packFolder = home / "pack";
    lib::settings().baseURL = lib::settings().authoringURL = server.url();
    std::printf("The server listens at %s\nPacks of courses lie in %s\n", server.url().c_str(), server.packFolder.c_str());
    platform::loop().run();
    config::endGame();
}
