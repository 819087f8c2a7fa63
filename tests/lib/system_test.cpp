#include <gtest/gtest.h>

#include "lib/system/app_config.h"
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
        int width, height;  // of the window
        platform::Point inches;
        bool isTablet, isOnPC;
        const char* deviceClass = "";
    };
    const Case cases[] = {
        {"linux", "desktop", "x86_64", 1920, 1080, {}, true, true},
        {"linux", "desktop", "x86_64", 300, 640, {20.9, 11.8}, true, true},  // a narrow window
        {"linux", "desktop", "aarch64", 1440, 720, {5.4, 2.7}, false, false},
        {"linux", "desktop", "aarch64", 1440, 720, {5.4, 2.7}, true, false, "tablet"},
        {"linux", "desktop", "x86_64", 1920, 1080, {20.9, 11.8}, false, true, "phone"},
        {"win32", "device", "x64", 1920, 1080, {}, true, true},
        {"ios", "device", "iPad8,1", 2048, 1536, {}, true, false},
        {"ios", "device", "iPhone12,1", 828, 1792, {}, false, false},
        {"android", "device", "arm64", 1160, 2440, {2.9, 6.1}, false, false},
        {"android", "device", "arm64", 1400, 2240, {3.5, 5.6}, true, false},
        {"ios", "simulator", "x86_64", 1080, 1920, {}, false, true},
        {"ios", "simulator", "x86_64", 1536, 2048, {}, true, true},
    };
    platform::SystemInfo before = platform::systemInfo();
    int width = platform::screen().pixelWidth, height = platform::screen().pixelHeight;
    for (const Case& c : cases) {
        platform::SystemInfo& info = platform::systemInfo();
        info.platformName = c.platform;
        info.environment = c.environment;
        info.architecture = c.architecture;
        info.screenInches = c.inches;
        appConfig().deviceClass = c.deviceClass;
        platform::loop().resize(c.width, c.height);
        EXPECT_EQ(pf::isTablet(), c.isTablet) << c.architecture << " " << c.width;
        EXPECT_EQ(pf::isPhone(), !c.isTablet) << c.architecture << " " << c.width;
        EXPECT_EQ(pf::isOnPC(), c.isOnPC) << c.architecture << " " << c.width;
    }
    platform::systemInfo() = before;
    appConfig().deviceClass.clear();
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
    Log().setDebugMode(false);
    plain.debug("silent");
    Log().setDebugMode(true);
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
