#include "app/setting/asset_tables.h"

#include <gtest/gtest.h>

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

}  // namespace
