#include <gtest/gtest.h>

#include <fstream>

#include "lib/collections/data_manager.h"
#include "lib/system/settings.h"
#include "platform/files/files.h"
#include "pomi_services/binary_archive/module.h"
#include "support/test_folders.h"

using namespace pomi_services;
using platform::Folder;

namespace {

class ArchiveTest : public testing::Test {
protected:
    ~ArchiveTest() override { platform::files::setResourceArchive({}); }
    void write(const std::string& name, const std::string& bytes) {
        std::filesystem::create_directories((folders.root / name).parent_path());
        std::ofstream(folders.root / name, std::ios::binary) << bytes;
    }
    std::string path(const std::string& name) { return folders.root / name; }
    TestFolders folders;
};

TEST_F(ArchiveTest, ReadsTheFormat) {
    write("data.bin", "pomivaro\n00000002\na/b.txt\n5\nhe\nloc\n0\nlater\n1\nx");
    auto archive = AssetArchive::load(path("data.bin"), "");
    ASSERT_TRUE(archive);
    EXPECT_EQ(archive->size(), 2u);
    EXPECT_EQ(archive->fetch("a/b.txt"), "he\nlo");
    EXPECT_EQ(archive->fetch("c"), "");
    EXPECT_FALSE(archive->fetch("later"));
    EXPECT_TRUE(archive->exists("a"));
    EXPECT_FALSE(archive->exists("a/b"));
    EXPECT_FALSE(AssetArchive::load(path("data.bin"), "", "other"));
    EXPECT_FALSE(AssetArchive::load(path("missing"), ""));
}

TEST_F(ArchiveTest, NeverTrustsItsNumbers) {
    const std::pair<const char*, std::size_t> cases[] = {
        {"pomivaro\n00000002\na\n1\nxb\n99999999999\ny", 1},          // longer than the file
        {"pomivaro\nffffffff\na\n1\nx", 1},                           // fewer than told
        {"pomivaro\n00000001\na\n-1\nx", 0},                          // not a length
        {"pomivaro\n00000001\na\n99999999999999999999999999\nx", 0},  // beyond any number
        {"pomivaro\n00000001\n", 0},
    };
    for (auto [bytes, count] : cases) {
        write("data.bin", bytes);
        auto archive = AssetArchive::load(path("data.bin"), "");
        ASSERT_TRUE(archive) << bytes;
        EXPECT_EQ(archive->size(), count) << bytes;
    }
    write("data.bin", "pomivaro\nmany\n");
    EXPECT_FALSE(AssetArchive::load(path("data.bin"), ""));
}

TEST_F(ArchiveTest, PackedResourcesReadLikeLooseOnes) {
    write("resource/assets/one.json", "{\"a\":1}");
    write("resource/assets/empty", "");
    lib::settings().archiveKey = "a key for tests";
    AssetArchive::pack(path("resource"), {"assets/one.json", "assets/empty"}, path("resource/data.bin"), "a key for tests");
    std::filesystem::remove_all(path("resource/assets"));
    EXPECT_FALSE(platform::files::read("assets/one.json", Folder::resource));
    ASSERT_TRUE(openResourceArchive());
    EXPECT_EQ(lib::Data::loadJson("assets/one.json", Folder::resource), lib::Json({{"a", 1}}));
    EXPECT_EQ(platform::files::read("assets/empty", Folder::resource), "");
    EXPECT_FALSE(platform::files::read("assets/two.json", Folder::resource));
    EXPECT_TRUE(platform::files::exists("assets", Folder::resource));
}

TEST_F(ArchiveTest, GrowsAndGivesItsFilesBack) {
    write("resource/a/one.txt", "one");
    write("resource/two.png", "two");
    write("resource/two.old.png", "old");
    write("resource/three.svg", "three");
    std::filesystem::create_directories(path("out"));
    int completed = 0;
    AssetArchive::NewOptions options{.baseDir = path("resource"), .key = "key", .onComplete = [&] { ++completed; }};
    options.filter.exclude = {"svg"};
    ASSERT_TRUE(AssetArchive::create(options));
    auto archive = AssetArchive::load(path("resource/data.bin"), "key"), other = archive;
    EXPECT_EQ(archive->size(), 3u);

    other = AssetArchive::load(path("resource/data.bin"), "key");
    EXPECT_TRUE(archive->appendData("b/new", "first"));
    EXPECT_TRUE(other->appendFile("b/newer", path("resource/three.svg")));
    EXPECT_FALSE(other->appendData("b/new", "again"));
    EXPECT_FALSE(other->appendFile("b/none", path("nothing")));
    EXPECT_FALSE(archive->exists("b/newer"));
    EXPECT_TRUE(archive->refresh());
    EXPECT_EQ(archive->fetch("b/newer"), "three");
    EXPECT_EQ(archive->fetch("b/new"), "first");
    EXPECT_EQ(archive->size(), 5u);

    EXPECT_TRUE(archive->extract("a/one.txt", path("out")));
    EXPECT_TRUE(archive->extractRaw("two.png", path("out")));
    EXPECT_FALSE(archive->extract("a/two.txt", path("out")));
    platform::files::setFolder(Folder::documents, path("out"));
    EXPECT_EQ(platform::files::read("one.txt", Folder::documents), "one");
    EXPECT_EQ(platform::files::read("two.png", Folder::documents), archive->fetchRaw("two.png"));

    EXPECT_TRUE(AssetArchive::create(options)) << "asks first";
    EXPECT_EQ(AssetArchive::load(path("resource/data.bin"), "key")->size(), 5u);
    options.noOverwriteAlert = true;
    options.filter = {.include = {"png"}};
    EXPECT_TRUE(AssetArchive::create(options));
    EXPECT_EQ(AssetArchive::load(path("resource/data.bin"), "key")->size(), 1u);
    EXPECT_EQ(completed, 2);
    EXPECT_FALSE(AssetArchive::create({.baseDir = path("nowhere")}));
}

TEST_F(ArchiveTest, MayHaveASignatureOfItsOwn) {
    const std::string usual = AssetArchive::getFileSignature();
    write("resource/one", "1");
    EXPECT_FALSE(AssetArchive::setFileSignature(""));
    EXPECT_TRUE(AssetArchive::setFileSignature("ours"));
    AssetArchive::pack(path("resource"), {"one"}, path("data.bin"), "");
    EXPECT_TRUE(AssetArchive::load(path("data.bin"), "")->appendData("two", "2"));
    EXPECT_EQ(AssetArchive::load(path("data.bin"), "")->fetch("two"), "2");
    AssetArchive::setFileSignature(usual);
    EXPECT_FALSE(AssetArchive::load(path("data.bin"), ""));
}

TEST_F(ArchiveTest, AFailedPackingLeavesTheOldArchive) {
    write("resource/good", "1");
    write("resource/bad\nname", "2");
    AssetArchive::pack(path("resource"), {"good"}, path("data.bin"), "");
    EXPECT_THROW(AssetArchive::pack(path("resource"), {"good", "bad\nname"}, path("data.bin"), ""), std::runtime_error);
    EXPECT_THROW(AssetArchive::pack(path("resource"), {"good", "missing"}, path("data.bin"), ""), std::runtime_error);
    EXPECT_EQ(AssetArchive::load(path("data.bin"), "")->size(), 1u);
    EXPECT_FALSE(std::filesystem::exists(path("data.bin@tmp")));
}

}  // namespace
