#include "platform/system_info.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(Browser, getsWebAddressesOnly) {
    std::vector<std::string> opened;
    setBrowser([&](const std::string& address) { return opened.push_back(address), true; });
    EXPECT_TRUE(openBrowser("https://example.org/?a=1&b=$(x)"));
    for (const char* address : {"file:///etc/passwd", "--help", "javascript:alert(1)", ""}) EXPECT_FALSE(openBrowser(address));
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.org/?a=1&b=$(x)"});
    setBrowser(nullptr);
}
