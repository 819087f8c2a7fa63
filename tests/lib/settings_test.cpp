/*
 * Checks that only known store names are accepted, and that splitting and encoding text give exact
 * results.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "lib/system/settings.h"
#include "lib/system/store.h"
#include "lib/text/string_ext.h"

using namespace lib;

namespace {

TEST(Store, MustBeOneOfTheKnownOnes) {
    // The settings are shared, so each check sets the store first.
    settings().appstore = "huawei";
    EXPECT_EQ(getTargetStore(), "huawei");
    EXPECT_TRUE(checkIfNeedsAgreementAndPrivacyPopup());
    settings().appstore = "steam";
    EXPECT_FALSE(checkIfNeedsAgreementAndPrivacyPopup());
    settings().appstore = "corner shop";
    EXPECT_FALSE(hasTargetStore());
    EXPECT_THROW(getTargetStore(), std::runtime_error);
}

TEST(Texts, SplitAndEncode) {
    // Empty parts are dropped, also at both ends.
    EXPECT_EQ(fastSplit(";1,2;;3,4;", ';'), (std::vector<std::string>{"1,2", "3,4"}));
    EXPECT_TRUE(fastSplit("", ';').empty());
    EXPECT_EQ(urlEncode("a b&c_d"), "a+b%26c%5Fd");
    // Encoding goes byte by byte: one letter of two bytes becomes two escapes.
    EXPECT_EQ(urlEncode("\xC3\xA9"), "%C3%A9");
}

}  // namespace
