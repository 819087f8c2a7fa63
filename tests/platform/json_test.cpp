#include "platform/files/json.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(JsonText, comesBackAsItWas) {
    const char* texts[] = {
        R"({"z":1,"a":[1,2.5,-3,true,null,{}],"m":{"b":"","a":[]}})",
        R"(["\"quoted\"\\ \n","圆珠 🎈",0.1,0.30000000000000004,1e+300,1234567,-0.001])",
        "18446744073709551615", "-9223372036854775808", "\"text\"", "false",
    };
    for (const char* text : texts) {
        const DecodedJson decoded = decodeJson(text);
        ASSERT_TRUE(decoded.value) << text << decoded.message;
        EXPECT_EQ(encodeJson(*decoded.value), text);
        EXPECT_EQ(decoded.end, std::string(text).size()) << text;
    }
}

TEST(JsonText, wholeNumbersAreWrittenWhole) {
    EXPECT_EQ(encodeJson(Json{3.0, -0.0, 100000.0, 2.0 / 3, 1e22, INFINITY}), "[3,0,100000,0.6666666666666666,1e+22,null]");
    EXPECT_EQ(encodeJson("broken \xff text"), "\"broken \xef\xbf\xbd text\"");
}

TEST(JsonText, ofARepeatedKeyTheLastValueHolds) {
    EXPECT_EQ(encodeJson(*decodeJson(R"({"b":1,"a":{"x":1,"x":[2]},"b":3,"c":4})").value), R"({"b":3,"a":{"x":[2]},"c":4})");
}

TEST(JsonText, tellsWhereItStopped) {
    EXPECT_EQ(decodeJson("{\"a\":1} rest").end, 7u);
    EXPECT_EQ(decodeJson("12 rest").end, 2u);
    EXPECT_EQ(decodeJson("12").end, 2u);
    const std::string deep(100'000, '[');
    for (const std::string& text : {std::string(), std::string("{\"a\":"), std::string("{a:1}"), std::string("[1,]"),
                                    std::string("1e999"), std::string("\"\xff\""), deep}) {
        const DecodedJson decoded = decodeJson(text);
        EXPECT_FALSE(decoded.value) << text.substr(0, 20);
        EXPECT_FALSE(decoded.message.empty()) << text.substr(0, 20);
    }
}
