/*
 * Runs openBrowser against a script found first on PATH, and checks a few basic facts about the
 * machine.
 */
#include "platform/program/system_info.h"

#include <gtest/gtest.h>

#include "support/test_folders.h"

using namespace platform;

// A program of the test's own stands in for the desktop's, and writes down what it was given.
TEST(Browser, getsTheAddressAsOneArgument) {
    TestFolders folders;
    const std::string opener = (folders.root / "temporary/xdg-open").string();
    // The script writes its argument count and then each argument, all closed by a bar, to a file
    // beside itself. An address split by a shell would give a count other than 1.
    files::write("xdg-open", "#!/bin/sh\nprintf '%s|' $# \"$@\" > \"$0.told\"\n", Folder::temporary);
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    // Copied, because setenv may invalidate the pointer from getenv.
    const std::string oldPath = getenv("PATH");
    setenv("PATH", ((folders.root / "temporary").string() + ":" + oldPath).c_str(), 1);

    for (const char* address : {"file:///etc/passwd", "--help", "javascript:alert(1)", ""}) EXPECT_FALSE(openBrowser(address));
    const std::string address = "https://example.org/?a=1&b=$(touch x); c='d e'";
    EXPECT_TRUE(openBrowser(address));
    // The opener runs as its own process, so its file may appear later.
    EXPECT_TRUE(waitUntil([&] { return files::read("xdg-open.told", Folder::temporary) == "1|" + address + "|"; }));
    setenv("PATH", oldPath.c_str(), 1);
}

TEST(SystemInfo, tellsOfTheMachine) {
    EXPECT_EQ(systemInfo().platformName, "linux");
    EXPECT_FALSE(systemInfo().architecture.empty());
    EXPECT_GT(usedMemory(), 1u << 20);
}
