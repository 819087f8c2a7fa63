#include <gtest/gtest.h>

#include "lib/system/logger.h"
#include "lib/system/platform.h"
#include "platform/display/shapes.h"
#include "platform/files/json.h"
#include "platform/program/loop.h"
#include "platform/program/system_info.h"

using namespace lib;

namespace {

TEST(Platform, TellsTabletsFromPhones) {
    struct Case {
        const char *platform, *environment, *architecture;
        int width, height;
        double dots;
        bool isTablet, isOnPC;
    };
    const Case cases[] = {
        {"linux", "desktop", "x86_64", 1920, 1080, 0, true, true},
        {"win32", "device", "x64", 1920, 1080, 0, true, true},
        {"ios", "device", "iPad8,1", 2048, 1536, 0, true, false},
        {"ios", "device", "iPhone12,1", 828, 1792, 0, false, false},
        {"android", "device", "arm64", 1160, 2440, 400, false, false},  // 2.9 by 6.1 inches
        {"android", "device", "arm64", 1400, 2240, 400, true, false},   // 3.5 by 5.6
        {"ios", "simulator", "x86_64", 1080, 1920, 0, false, true},
        {"ios", "simulator", "x86_64", 1536, 2048, 0, true, true},
    };
    platform::SystemInfo before = platform::systemInfo();
    int width = platform::screen().pixelWidth, height = platform::screen().pixelHeight;
    for (const Case& c : cases) {
        platform::SystemInfo& info = platform::systemInfo();
        info.platformName = c.platform;
        info.environment = c.environment;
        info.architecture = c.architecture;
        info.dotsPerInch = c.dots;
        platform::loop().resize(c.width, c.height);
        EXPECT_EQ(pf::isTablet(), c.isTablet) << c.architecture << " " << c.width;
        EXPECT_EQ(pf::isPhone(), !c.isTablet) << c.architecture << " " << c.width;
        EXPECT_EQ(pf::isOnPC(), c.isOnPC) << c.architecture << " " << c.width;
    }
    platform::systemInfo() = before;
    platform::loop().resize(width, height);
}

TEST(Logger, WritesLevelNameAndSource) {
    Logger plain, named("ActionManager", false);
    testing::internal::CaptureStderr();
    plain.info("a");
    plain.debug("b");
    plain.dump("c", {{"d", 1}});
    named.debug("silent");
    named.dump("silent", 1);
    named.setShowPath(true);
    named.error("e");
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "[INFO]a\n[DEBUG]b\n[DUMP]c{\n    \"d\": 1\n}\n[ERROR][ActionManager][system_test.cpp]e\n");
}

TEST(Logger, CountsWhatIsShown) {
    auto group = platform::make<platform::Group>();
    group->add<platform::Rect>(1, 1);
    group->add<platform::Group>()->add<platform::Rect>(1, 1);
    group->add<platform::Group>();
    EXPECT_EQ(Logger::getDisplayObjectsNum(group), 2);
    EXPECT_TRUE(Logger::getMemoryUsage().starts_with("system:"));
    EXPECT_TRUE(Logger::getMemoryUsage().ends_with("MB"));
}

}  // namespace
