#include "app/setting/asset_tables.h"

#include <gtest/gtest.h>

#include "app/ui/scene_build/scripts/part_registry.h"
#include "lib/collections/data_manager.h"
#include "platform/files/files.h"
#include "support/folders.h"

namespace {

TEST(AssetTables, TheRainbowGoesOnceRound) {
    const std::vector<platform::Color>& colors = app::rainbowColors();
    ASSERT_EQ(colors.size(), 258u);
    const platform::Color red{1, 0, 0, 1}, green{0, 1, 0, 1};
    EXPECT_EQ(colors.front(), red);
    EXPECT_EQ(colors[85], green);  // where a falling ramp meets the next, the pure colour stands twice
    EXPECT_EQ(colors[86], green);
    EXPECT_EQ(colors.back(), red);
}

TEST(AssetTables, TheCatalogueOffersOnlyPartsThatExist) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    const platform::Json file =
        lib::Data::loadJson("assets/parts/catalogue.json", platform::Folder::resource).value();
    int rowsSeen = 0;
    for (const char* lists : {"lists", "testLists"})
        for (const auto& [key, rows] : file.at(lists).items())
            for (const platform::Json& row : rows) {
                ++rowsSeen;
                EXPECT_TRUE(app::parts::findPartClass(row["script"])) << key << ": " << row["script"].dump();
            }
    EXPECT_GT(rowsSeen, 100);
}

}  // namespace
