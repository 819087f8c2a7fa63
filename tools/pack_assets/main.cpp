// pack_assets RESOURCES OUT
//
// Makes the folder OUT from a resource folder: one encrypted archive, and beside it the settings with its key. The game
// runs with either folder and looks the same.

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>

#include "lib/io/file_util.h"
#include "lib/system/settings.h"
#include "platform/files/files.h"
#include "pomi_services/binary_archive/module.h"

namespace fs = std::filesystem;

namespace {

constexpr char settingsFile[] = "assets/settings.json";

void pack(const std::string& resources, const std::string& out) {
    // Set before anything is listed, since the listing below reads from this folder.
    platform::files::setFolder(platform::Folder::resource, resources);
    std::vector<std::string> files = lib::file_util::dirRecursive("", platform::Folder::resource).files;
    // The settings hold the key that opens the archive, so they must stay outside it; they are
    // copied beside it below.
    std::erase(files, settingsFile);
    // An archive that already lies in the resource folder is not packed into the new one.
    std::erase(files, pomi_services::archiveName);
    // Both checks come before the output folder is created, so a refused run leaves nothing
    // behind.
    if (files.empty()) throw std::runtime_error("nothing to pack in " + resources);
    if (lib::settings().archiveKey.empty()) throw std::runtime_error("no archive key in the settings of " + resources);

    fs::create_directories(fs::path(out) / "assets");
    std::string archive = (fs::path(out) / pomi_services::archiveName).string();
    pomi_services::useOwnSignature();
    pomi_services::AssetArchive::pack(resources, files, archive, lib::settings().archiveKey);
    // Settings from an earlier run are replaced, so that the key beside the archive is the one it
    // was packed with.
    fs::copy_file(fs::path(resources) / settingsFile, fs::path(out) / settingsFile,
                  fs::copy_options::overwrite_existing);
    std::printf("%zu files packed into %s\n", files.size(), archive.c_str());
}

}  // namespace

int main(int count, char** arguments) {
    // Wrong arguments give 2, a failure while packing gives 1.
    if (count != 3) return std::fprintf(stderr, "pack_assets RESOURCES OUT\n"), 2;
    try {
        pack(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "%s\n", error.what()), 1;
    }
}
