#include "platform/files/files.h"

#include <csignal>

#include <gtest/gtest.h>
#include <sys/wait.h>

#include "support/test_folders.h"

using namespace platform;

namespace {

struct Files : testing::Test {
    TestFolders folders;
};

// Generation n of the file. It tells its number at both ends and in between, so that a torn or mixed file shows.
std::string generation(int n) {
    return std::to_string(n) + std::string(300'000, static_cast<char>('a' + n % 26)) + std::to_string(n);
}

int generationOf(const std::string& text) {
    const int n = std::atoi(text.c_str());
    return text == generation(n) ? n : -1;
}

// Saves one generation after the other until it is killed.
pid_t startSaving(int n) {
    int line[2];
    if (pipe(line) != 0) return -1;
    const pid_t child = fork();
    if (child == 0) {
        for (bool isFirst = true;; isFirst = false) {
            files::save("machine", generation(n++), Folder::documents);
            if (isFirst && ::write(line[1], "!", 1) != 1) _exit(1);
        }
    }
    char started;
    EXPECT_EQ(::read(line[0], &started, 1), 1);
    close(line[0]);
    close(line[1]);
    return child;
}

}  // namespace

TEST_F(Files, aSaveThatIsKilledLeavesAWholeFile) {
    ASSERT_TRUE(files::save("machine", generation(1), Folder::documents));
    int killedInsideASave = 0, newest = 1;
    for (int round = 0; round < 40 || killedInsideASave < 6; ++round) {  // other kills prove nothing
        ASSERT_LT(round, 1000) << "no kill met a save";
        const pid_t child = startSaving(newest + 1);
        usleep(137 * round % 5'000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        killedInsideASave += files::exists("machine@tmp", Folder::documents);
        const auto text = files::read("machine", Folder::documents);
        ASSERT_TRUE(text);
        ASSERT_GT(generationOf(*text), newest) << "round " << round;
        newest = generationOf(*text);
    }
    EXPECT_TRUE(files::save("machine", "after", Folder::documents));
    EXPECT_EQ(files::list("", Folder::documents), std::vector<std::string>{"machine"});
}

TEST_F(Files, aSaveThatFailsKeepsTheOldFile) {
    ASSERT_TRUE(files::save("a", "old", Folder::documents));
    files::makeFolders("a@tmp", Folder::documents);  // nothing can be written beside it
    EXPECT_FALSE(files::save("a", "new", Folder::documents));
    files::remove("a@tmp", Folder::documents);
    EXPECT_FALSE(files::save("missing/a", "new", Folder::documents));
    EXPECT_FALSE(files::save("a", "new", Folder::resource));
    EXPECT_EQ(files::read("a", Folder::documents), "old");
    EXPECT_EQ(files::list("", Folder::documents), std::vector<std::string>{"a"});
}

TEST_F(Files, pathsStayInTheirFolder) {
    ASSERT_TRUE(files::write("secret", "x", Folder::documents));
    const std::string outside = (folders.root / "documents/secret").string();
    for (const std::string& path : {std::string("../documents/secret"), std::string("a/../../documents/secret"), outside,
                                    std::string("..")}) {
        EXPECT_FALSE(files::read(path, Folder::temporary)) << path;
        EXPECT_FALSE(files::write(path, "y", Folder::temporary)) << path;
        EXPECT_FALSE(files::remove(path, Folder::temporary)) << path;
        EXPECT_FALSE(files::makeFolders(path, Folder::temporary)) << path;
        EXPECT_FALSE(files::rename("secret", path, Folder::documents)) << path;
        EXPECT_FALSE(files::exists(path, Folder::temporary)) << path;
    }
    EXPECT_TRUE(files::isSafePath("data/a..b/data.json"));
    EXPECT_EQ(files::read("secret", Folder::documents), "x");
}

TEST_F(Files, foldersAndWhatIsInThem) {
    EXPECT_FALSE(files::write("data/one/a", "1", Folder::documents));
    EXPECT_TRUE(files::makeFolders("data/one", Folder::documents));
    EXPECT_TRUE(files::write("data/one/a", std::string("1\0\n2", 4), Folder::documents));
    EXPECT_TRUE(files::append("data/one/a", "3", Folder::documents));
    EXPECT_EQ(files::read("data/one/a", Folder::documents), std::string("1\0\n23", 5));
    EXPECT_EQ(files::attributes("data/one/a", Folder::documents)->size, 5u);
    EXPECT_TRUE(files::attributes("data/one", Folder::documents)->isFolder);
    EXPECT_FALSE(files::read("data/one", Folder::documents));
    EXPECT_FALSE(files::remove("data/one", Folder::documents));
    EXPECT_TRUE(files::rename("data/one/a", "data/b", Folder::documents));
    EXPECT_TRUE(files::remove("data/one", Folder::documents));
    EXPECT_EQ(files::list("data", Folder::documents), std::vector<std::string>{"b"});
    EXPECT_FALSE(files::list("missing", Folder::documents));
    EXPECT_GT(files::freeSpace().value_or(0), 0u);
}
