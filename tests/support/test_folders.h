/*
 * Gives a test a fresh directory tree, points the platform's folders into it and deletes it at the
 * end. The wait at the bottom lets a test pass work to the main thread until something has
 * happened.
 */
#pragma once

#include <chrono>
#include <filesystem>
#include <thread>

#include <unistd.h>

#include "platform/files/files.h"
#include "platform/program/loop.h"
#include "platform/program/threads.h"

// Folders of the test's own, gone afterwards.
class TestFolders {
public:
    TestFolders() {
        using platform::Folder;
        // mkdtemp writes the unique name over the six X in place, so the pattern has to be a
        // string of its own that can be changed.
        std::string pattern = (std::filesystem::temp_directory_path() / "platform_test_XXXXXX").string();
        root = mkdtemp(pattern.data());
        const std::pair<Folder, const char*> names[] = {
            {Folder::resource, "resource"}, {Folder::documents, "documents"}, {Folder::temporary, "temporary"},
            {Folder::caches, "caches"},     {Folder::pictures, "pictures"}};
        for (const auto& [folder, name] : names) {
            std::filesystem::create_directory(root / name);
            platform::files::setFolder(folder, root / name);
        }
    }
    // For a loop off screen that keeps to these folders.
    platform::Settings settings(const std::string& resources = "") const {
        platform::Settings own;
        own.isHeadless = true;
        // Resources may come from elsewhere, while everything that gets written stays under root.
        own.resourceFolder = resources.empty() ? (root / "resource").string() : resources;
        own.documentsFolder = root / "documents";
        own.temporaryFolder = root / "temporary";
        own.cachesFolder = root / "caches";
        own.picturesFolder = root / "pictures";
        return own;
    }
    // The platform still points to these folders afterwards, so this object must outlive whatever
    // uses them.
    ~TestFolders() { std::filesystem::remove_all(root); }

    std::filesystem::path root;
};

// Plays the loop until the condition holds; false when it does not within the time.
template <class Condition>
bool waitUntil(Condition holds, std::chrono::milliseconds longest = std::chrono::minutes(1)) {
    // The condition is asked before the clock, so one that already holds succeeds even with a time
    // of zero.
    const auto end = std::chrono::steady_clock::now() + longest;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        platform::deliverToMainThread();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
