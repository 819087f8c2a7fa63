#include <gtest/gtest.h>

#include <csignal>
#include <fstream>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "lib/collections/data_manager.h"
#include "lib/io/file_util.h"
#include "lib/system/action_trail.h"
#include "lib/system/crypto.h"
#include "lib/system/settings.h"
#include "platform/files/crypto.h"
#include "support/test_folders.h"

using namespace lib;
namespace files = platform::files;
namespace fs = std::filesystem;

namespace {

class DataTest : public testing::Test {
protected:
    DataTest() {
        settings().saveKey = "a key for tests";
        files::makeFolders("data/one", Folder::documents);
    }
    void damage(const std::string& name, const std::string& bytes) {
        std::ofstream(folders.root / "documents" / name, std::ios::binary) << bytes;
    }
    TestFolders folders;
    // One is stored encrypted, the other plain.
    const std::vector<std::pair<std::string, std::string>> nameAndFile = {{"game_data", "game_data_c"},
                                                                          {"data/one/data.json", "data/one/data.json"}};
};

TEST_F(DataTest, TopLevelFilesAreEncrypted) {
    Json value = {{"openedGameCourseNum", 3}};
    EXPECT_TRUE(Data::save("game_data", value));
    EXPECT_TRUE(Data::save("data/one/data.json", value));
    EXPECT_FALSE(files::exists("game_data", Folder::documents));
    EXPECT_EQ(files::read("game_data_c", Folder::documents)->find("openedGameCourseNum"), std::string::npos);
    EXPECT_EQ(files::read("data/one/data.json", Folder::documents), "{\"openedGameCourseNum\":3}");
    EXPECT_EQ(Data::loadJson("game_data", Folder::documents), value);
    EXPECT_EQ(Data::load("data/one/data.json", 0), value);
}

TEST_F(DataTest, AMissingFileIsMadeFromItsDefault) {
    EXPECT_EQ(Data::load("course_build_record", 0), 0);
    EXPECT_TRUE(Data::existsCompatibly("course_build_record"));
    EXPECT_TRUE(Data::save("course_build_record", 3));
    EXPECT_EQ(Data::load("course_build_record", 0), 3);
    EXPECT_EQ(Data::load("saved.data"), Json::object());
    EXPECT_FALSE(Data::existsCompatibly("saved.data"));
    EXPECT_EQ(Data::loadJsonSafe("saved.data", Folder::documents, [] { return Json("made"); }), "made");
}

TEST_F(DataTest, APlainFileIsReadAndReplaced) {
    damage("game_data", "{\"a\":1}");
    EXPECT_EQ(Data::load("game_data", 0), Json({{"a", 1}}));
    EXPECT_FALSE(files::exists("game_data_c", Folder::documents));
    EXPECT_TRUE(Data::save("game_data", {{"a", 2}}));
    EXPECT_FALSE(files::exists("game_data", Folder::documents));
    EXPECT_TRUE(Data::deleteCompatibly("game_data"));
    EXPECT_FALSE(Data::existsCompatibly("game_data"));
    EXPECT_EQ(files::list("", Folder::documents), std::vector<std::string>{"data"});
}

TEST_F(DataTest, NothingAndFalseCantBeStored) {
    Data::save("flag", true);
    EXPECT_FALSE(Data::save("flag", false));
    EXPECT_FALSE(Data::save("flag", nullptr));
    EXPECT_FALSE(Data::save("no/such/folder", 1));
    EXPECT_EQ(Data::load("flag", 0), true);
    EXPECT_EQ(files::list("", Folder::documents), (std::vector<std::string>{"data", "flag_c"}));
}

TEST_F(DataTest, BrokenTextsAreToldInTheErrorMessage) {
    errorMsg() = "before";
    EXPECT_FALSE(Data::jsonDecode("{\"a\":"));
    EXPECT_TRUE(errorMsg().starts_with("before decode failed at "));
    EXPECT_TRUE(errorMsg().ends_with(",content={\"a\":"));
    EXPECT_FALSE(Data::jsonDecode("12 and more"));
    EXPECT_TRUE(Data::jsonDecode("{} and more"));

    damage("game_data_c", platform::encrypt("{a secret", settings().saveKey));
    EXPECT_FALSE(Data::loadJson("game_data", Folder::documents));
    EXPECT_NE(errorMsg().find("decode failed"), std::string::npos);
    EXPECT_EQ(errorMsg().find("a secret"), std::string::npos) << "what is encrypted goes into no report";
}

TEST_F(DataTest, ADamagedFileGivesTheLastGoodValue) {
    for (const auto& [name, file] : nameAndFile) {
        Data::save(name, {{"step", 1}});
        Data::save(name, {{"step", 2}});
        std::string whole = *files::read(file, Folder::documents);
        const std::string cases[] = {"", "{", whole.substr(0, whole.size() - 1), std::string(whole.size(), '\0')};
        for (const std::string& bytes : cases) {
            damage(file, bytes);
            EXPECT_EQ(Data::load(name, 0), Json({{"step", 1}})) << file << " with " << bytes.size() << " bytes";
        }
        Data::save(name, {{"step", 3}});
        EXPECT_EQ(Data::load(name, 0), Json({{"step", 3}}));
    }
}

TEST_F(DataTest, AFailedSaveIsToldAndLeavesNothing) {
    for (const auto& [name, file] : nameAndFile) {
        Data::save(name, {{"step", 1}});
        Data::save(name, {{"step", 2}});
        auto before = files::list("", Folder::documents);
        damage(file, "{");
        files::makeFolders(file + "@tmp", Folder::documents);  // nothing can be written beside it
        EXPECT_FALSE(Data::save(name, {{"step", 3}}));
        EXPECT_TRUE(errorMsg().ends_with("error table")) << errorMsg();
        files::remove(file + "@tmp", Folder::documents);
        EXPECT_EQ(Data::load(name, 0), Json({{"step", 1}}));  // still the last one that can be read
        EXPECT_EQ(files::list("", Folder::documents), before);
    }
}

TEST_F(DataTest, AFullDiskKeepsTheOldValue) {
    std::signal(SIGXFSZ, SIG_IGN);
    for (const auto& [name, file] : nameAndFile) {
        Json old = {{"text", std::string(3000, 'a')}};
        ASSERT_TRUE(Data::save(name, old));
        rlimit before;
        getrlimit(RLIMIT_FSIZE, &before);
        for (rlim_t room : {0, 1, 1000, 9000}) {
            rlimit full{room, before.rlim_max};
            setrlimit(RLIMIT_FSIZE, &full);
            EXPECT_FALSE(Data::save(name, {{"text", std::string(9000, 'b')}})) << name << " with room for " << room;
            setrlimit(RLIMIT_FSIZE, &before);
            EXPECT_EQ(Data::load(name, 0), old);
            EXPECT_FALSE(files::exists(file + "@tmp", Folder::documents));
        }
    }
}

TEST_F(DataTest, AnyFileCanTakeEitherForm) {
    const Json value = {{"a", 1}};
    EXPECT_TRUE(Data::old::save("colours", value));
    EXPECT_EQ(files::read("colours", Folder::documents), "{\"a\":1}");
    EXPECT_EQ(Data::old::load("colours", 0), value);

    EXPECT_TRUE(Data::saveCrypt("data/one/secret", value, Folder::documents, "own key"));
    EXPECT_TRUE(Data::getCryptInfo("data/one/secret").isEncrypted);
    EXPECT_EQ(Data::loadCrypt("data/one/secret", 0, Folder::documents, "own key"), value);
    EXPECT_FALSE(Data::loadJsonCrypt("data/one/secret")) << "under another key";
    EXPECT_EQ(Data::readCompatibly("data/one/secret", Folder::documents, "own key"), "{\"a\":1}");
    EXPECT_EQ(Data::readCompatibly("colours"), "{\"a\":1}");
    EXPECT_FALSE(Data::loadJson("data/one/secret", Folder::documents)) << "by its name it is a plain one";
    EXPECT_TRUE(Data::deleteCompatibly("data/one/secret"));

    EXPECT_TRUE(Data::save("secret", value, Folder::documents, "own key"));
    EXPECT_EQ(Data::load("secret", 0), 0);
    EXPECT_EQ(Data::loadJson("secret", Folder::documents, "own key"), value);

    Data::cryptConfig = {.all = true};
    EXPECT_TRUE(Data::save("data/one/data.json", value));
    EXPECT_TRUE(files::exists("data/one/data.json_c", Folder::documents));
    Data::cryptConfig = {.enable = false};
    EXPECT_TRUE(Data::save("plain", value));
    EXPECT_TRUE(files::exists("plain", Folder::documents));
    Data::cryptConfig = {};

    EXPECT_TRUE(Data::jsonDecodeExt("[1]"));
    EXPECT_FALSE(Data::jsonDecodeExt("1"));
    EXPECT_TRUE(Data::jsonDecodeExt("1", "number"));
}

TEST_F(DataTest, FoldersAreListedByEnding) {
    EXPECT_FALSE(file_util::makeDirectory("missing", "b"));
    EXPECT_TRUE(file_util::makeDirectory("data", "two"));
    for (const char* name : {"data/a.PNG", "data/b.png", "data/.DS_Store", "data/c.txt"})
        files::write(name, "1\n\n3\n", Folder::documents);
    using Names = std::vector<std::string>;
    EXPECT_EQ(file_util::getFilesInDirectory("data", Folder::documents, ".Png"), (Names{"a.PNG", "b.png"}));
    EXPECT_EQ(file_util::getFilesInDirectory("data")->size(), 5u);
    EXPECT_FALSE(file_util::getFilesInDirectory("missing"));
    EXPECT_EQ(file_util::readLines("data/c.txt"), (Names{"1", "", "3"}));
    EXPECT_FALSE(file_util::readLines("data/d.txt"));
}

// Saves one step after the other and tells each that was reported as saved, until it is killed.
[[noreturn]] void saveForEver(int from, int report) {
    for (int step = from;; ++step) {
        Json value = {{"step", step}, {"text", std::string(20000, static_cast<char>('a' + step % 26))}};
        if (!Data::save("game_data", value) || !Data::save("data/one/data.json", value)) _exit(1);
        if (write(report, &step, sizeof step) != sizeof step) _exit(1);
    }
}

TEST_F(DataTest, KillingTheProgramLosesNothing) {
    int saved = 0, kills = 40;
    Data::save("game_data", {{"step", 0}, {"text", ""}});
    Data::save("data/one/data.json", {{"step", 0}, {"text", ""}});
    for (int i = 0; i < kills; ++i) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        auto start = std::chrono::steady_clock::now();
        pid_t child = fork();
        if (child == 0) saveForEver(saved + 1, ends[1]);
        close(ends[1]);
        int first;
        ASSERT_EQ(read(ends[0], &first, sizeof first), static_cast<ssize_t>(sizeof first));
        // The kills spread over the whole time that the next saves take.
        std::this_thread::sleep_for((std::chrono::steady_clock::now() - start) * i / kills);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        saved = first;
        for (int step; read(ends[0], &step, sizeof step) == sizeof step;) saved = step;
        close(ends[0]);

        for (const auto& [name, file] : nameAndFile) {
            Json value = Data::load(name, 0);
            ASSERT_TRUE(value.is_object()) << name << " after kill " << i;
            int step = value["step"];
            EXPECT_TRUE(step == saved || step == saved + 1) << name << ": " << step << " after " << saved;
            EXPECT_EQ(value["text"], std::string(20000, static_cast<char>('a' + step % 26)));
        }
    }
}

// ---- Files ----

TEST_F(DataTest, MovingKeepsTheSourceUntilTheTargetStands) {
    files::write("a", "bytes", Folder::temporary);
    EXPECT_FALSE(file_util::move("a", Folder::temporary, "missing/folder/a", Folder::documents));
    EXPECT_EQ(files::read("a", Folder::temporary), "bytes");
    EXPECT_TRUE(file_util::move("a", Folder::temporary, "data/one/a", Folder::documents));
    EXPECT_FALSE(files::exists("a", Folder::temporary));
    EXPECT_TRUE(file_util::filesAllExists({"data/one/a", "data"}));
    EXPECT_FALSE(file_util::filesAllExists({}));
}

TEST_F(DataTest, FoldersAreMadeListedAndRemovedWhole) {
    EXPECT_TRUE(file_util::makeDirP("data/two/deep/"));
    Data::save("data/two/data.json", 1);
    Data::save("data/two/data.json", 2);
    files::write("data/two/deep/picture", "p", Folder::documents);
    file_util::Listing listing = file_util::dirRecursive("data/two/", Folder::documents);
    EXPECT_EQ(listing.files, (std::vector<std::string>{"data/two/data.json", "data/two/deep/picture"}));
    EXPECT_EQ(listing.folders, (std::vector<std::string>{"data/two", "data/two/deep"}));

    // A link to a folder goes; what it shows stays.
    fs::create_directory_symlink(folders.root / "documents/data/one", folders.root / "documents/data/two/link");
    files::write("data/one/kept", "k", Folder::documents);
    file_util::removeDirRecursive("data/two");
    EXPECT_FALSE(files::exists("data/two", Folder::documents));
    EXPECT_TRUE(files::exists("data/one/kept", Folder::documents));
    for (const char* unsafe : {"..", "data/../..", "/tmp", ""}) file_util::removeDirRecursive(unsafe);
    EXPECT_TRUE(files::exists("data/one/kept", Folder::documents));
    file_util::removeDirRecursive("", Folder::documents, true);
    EXPECT_EQ(files::list("", Folder::documents), std::vector<std::string>{});
}

TEST_F(DataTest, SignsAFileByItsBytes) {
    settings().signatureWord = "word";
    files::write("a", "bytes", Folder::documents);
    files::write("b", "bytes", Folder::documents);
    EXPECT_EQ(calculateMD5("a"), "c82eea8622e46d0e74d2f18478acd573");
    EXPECT_EQ(calculateMD5("a"), calculateMD5("b"));
    EXPECT_FALSE(calculateMD5("c"));
}

TEST(PathInfo, SplitsAtTheLastSlashAndTheFirstDot) {
    file_util::PathParts parts = file_util::pathinfo("a/b/c.tar.gz");
    EXPECT_EQ(parts.dirname, "a/b/");
    EXPECT_EQ(parts.filename, "c.tar.gz");
    EXPECT_EQ(parts.basename, "c");
    EXPECT_EQ(parts.extname, ".tar.gz");
    parts = file_util::pathinfo("name");
    EXPECT_EQ(parts.dirname + parts.extname, "");
    EXPECT_EQ(parts.basename, "name");
}

}  // namespace
