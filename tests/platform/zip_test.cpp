#include "platform/files/zip.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <zip.h>

#include "support/test_folders.h"

using namespace platform;

namespace {

struct Zip : testing::Test {
    TestFolders folders;

    zip::Result uncompress(const std::string& file) {
        std::optional<zip::Result> result;
        zip::uncompress(file, Folder::temporary, Folder::caches, [&](const zip::Result& r) { result = r; });
        EXPECT_FALSE(result);
        EXPECT_TRUE(waitUntil([&] { return result.has_value(); }));
        return result.value_or(zip::Result{true, {}});
    }
    zip::Result compress(const std::vector<std::string>& names) {
        std::optional<zip::Result> result;
        zip::compress("a.zip", Folder::temporary, names, Folder::documents, [&](const zip::Result& r) { result = r; });
        EXPECT_TRUE(waitUntil([&] { return result.has_value(); }));
        return result.value_or(zip::Result{true, {}});
    }
    // An archive as a stranger could make it.
    void makeArchive(const std::vector<std::pair<std::string, std::string>>& entries,
                     zip_uint32_t mode = S_IFREG | 0644) {
        zip_t* archive = zip_open((folders.root / "temporary/bad.zip").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        for (const auto& [name, bytes] : entries) {
            zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
            const zip_int64_t index = zip_file_add(archive, name.c_str(), source, 0);
            zip_file_set_external_attributes(archive, index, 0, ZIP_OPSYS_UNIX, mode << 16);
        }
        ASSERT_EQ(zip_close(archive), 0);
    }
};

}  // namespace

TEST_F(Zip, packsAndUnpacks) {
    const std::vector<std::string> names = {"data/one/thumb.png", "data/one/data.json"};
    files::makeFolders("data/one", Folder::documents);
    files::write(names[0], std::string("\x89PNG\0\n", 6), Folder::documents);
    files::write(names[1], std::string(200'000, '7'), Folder::documents);
    EXPECT_FALSE(compress(names).isError);
    const zip::Result result = uncompress("a.zip");
    EXPECT_FALSE(result.isError);
    EXPECT_EQ(result.files, names);
    for (const std::string& name : names)
        EXPECT_EQ(files::read(name, Folder::caches), files::read(name, Folder::documents));
}

TEST_F(Zip, aMissingFileLeavesNoArchive) {
    files::write("there", "1", Folder::documents);
    EXPECT_TRUE(compress({"there", "missing"}).isError);
    EXPECT_FALSE(files::exists("a.zip", Folder::temporary));
}

TEST_F(Zip, refusesArchivesThatMeanHarm) {
    for (const char* name : {"../documents/saved", "/tmp/platform_test_escape", "a/../../documents/saved"}) {
        makeArchive({{"good", "1"}, {name, "bad"}});
        EXPECT_TRUE(uncompress("bad.zip").isError) << name;
        EXPECT_EQ(files::list("", Folder::caches)->size(), 0u) << name;
        EXPECT_EQ(files::list("", Folder::documents)->size(), 0u) << name;
    }
    makeArchive({{"link", "../documents"}}, S_IFLNK | 0777);
    EXPECT_TRUE(uncompress("bad.zip").isError);
    makeArchive({{"small", "1"}, {"bomb", std::string(65 << 20, '0')}});
    EXPECT_LT(files::attributes("bad.zip", Folder::temporary)->size, 1u << 20);
    EXPECT_TRUE(uncompress("bad.zip").isError);
    EXPECT_FALSE(files::exists("small", Folder::caches));

    files::write("bad.zip", "no archive", Folder::temporary);
    EXPECT_TRUE(uncompress("bad.zip").isError);
    EXPECT_TRUE(uncompress("missing.zip").isError);
}
