#include "config/cleaning.h"

#include <gtest/gtest.h>

#include "lib/collections/data_manager.h"
#include "lib/system/settings.h"
#include "support/test_folders.h"

using platform::Folder;
using platform::Json;

namespace {

TEST(Cleaning, OnlyThrownAwayCreationsGo) {
    TestFolders folders;
    lib::settings().saveKey = "a key";
    const char* kept[] = {"data/kept/data.json", "course_data/x/data.json", "settings/data.json"};
    for (const char* path : {"data/gone/data.json", "course_data/gone/data.json", kept[0], kept[1], kept[2]}) {
        std::filesystem::create_directories((folders.root / "documents" / path).parent_path());
        ASSERT_TRUE(platform::files::write(path, "{}", Folder::documents));
    }
    std::filesystem::create_directories(folders.root / "outside");
    // What a damaged list or a creation without a name could hold.
    Json list = {"data/gone", "course_data/gone", "course_data", "settings/data.json", "data/never_was", "", "data", "data/", "data//", "./data", "data/.", "..", "data/../settings",
                 "../outside", folders.root / "outside", 7, nullptr};
    ASSERT_TRUE(lib::Data::save("delete.data", list));

    config::removeDeletedFiles();

    for (const char* path : {"data/gone", "course_data/gone"})
        EXPECT_FALSE(platform::files::exists(path, Folder::documents)) << path;
    for (const char* path : kept) EXPECT_TRUE(platform::files::exists(path, Folder::documents)) << path;
    EXPECT_TRUE(std::filesystem::exists(folders.root / "outside"));
    EXPECT_EQ(lib::Data::load("delete.data"), Json::array());
}

TEST(Cleaning, TheTemporaryFolderIsEmptiedAndStays) {
    TestFolders folders;
    std::filesystem::create_directories(folders.root / "temporary/a/b");
    platform::files::write("a/b/c", "x", Folder::temporary);
    std::filesystem::create_directory_symlink(folders.root / "documents", folders.root / "temporary/link");
    platform::files::write("kept", "x", Folder::documents);
    config::emptyTemporaryFolder();
    EXPECT_TRUE(std::filesystem::is_empty(folders.root / "temporary"));
    EXPECT_TRUE(platform::files::exists("kept", Folder::documents));
}

}  // namespace
