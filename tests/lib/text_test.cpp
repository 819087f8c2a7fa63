#include <gtest/gtest.h>

#include <stdexcept>

#include "lib/system/crypto.h"
#include "lib/text/pattern.h"
#include "lib/text/string_ext.h"

using namespace lib;

namespace {

TEST(Pattern, FindsTheFirstMatch) {
    const struct {
        const char *text, *pattern, *match;  // nullptr = none
    } cases[] = {
        {"on_button_press", "button", "button"}, {"on_button_press", "^button", nullptr},
        {"a12b", "%d+", "12"},                   {"a12b", "%d-b", "12b"},
        {"a12b", "%D$", "b"},                    {"colour color", "colou?r$", "color"},
        {"x=[1]", "%[%d%]", "[1]"},              {"a-b", "[a%-]+", "a-"},
        {"a]b", "[]x]", "]"},                    {"abc", "[^a-b]", "c"},
        {"aaa", "a*a", "aaa"},                   {"aaab", "^(a-)(b)$", "aaab"},
        {"", "a*", ""},                          {"a.b", "%.", "."},
        {"$5", "$5", "$5"},
    };
    for (const auto& each : cases) {
        const auto found = pattern::find(each.text, each.pattern);
        ASSERT_EQ(found.has_value(), each.match != nullptr) << each.text << " " << each.pattern;
        if (!found) continue;
        EXPECT_EQ(std::string(each.text).substr(found->begin, found->end - found->begin), each.match);
    }
    for (const char* broken : {"a%", "[a", "[]"}) EXPECT_THROW(pattern::find("aaa]", broken), std::invalid_argument);
}

TEST(Texts, AreSplitAtPatterns) {
    using Pieces = std::vector<std::string>;
    const struct {
        const char *text, *separator;
        Pieces pieces;
    } cases[] = {{"a,,b", ",", {"a", "", "b"}}, {",a,", ",", {"a"}},           {",,a", ",", {"", "a"}},
                 {"", ",", {}},                 {"a1b22c", "%d+", {"a", "b", "c"}}, {"abc", "x*", {"abc"}}};
    for (const auto& each : cases) EXPECT_EQ(split(each.text, each.separator), each.pieces) << each.text;
}

TEST(Texts, PiecesHaveNumbers) {
    EXPECT_EQ(getWord("one two three", 2), "two");
    EXPECT_FALSE(getWord("one two three", 4));
    EXPECT_EQ(getFieldCount("a b\tc\td"), 3);
    EXPECT_EQ(getWords("one two three four", 2, 3), "two three");
    EXPECT_EQ(getRecords("a\nb\nc", 2), "b\nc");
    EXPECT_EQ(getWords("one two", 3), "");
    EXPECT_EQ(setWord("one two", 2, "2"), "one 2");
    EXPECT_EQ(setWord("one two", 3, "3"), "one two 3");
    EXPECT_EQ(setWord("one", 0, "x"), "one");
}

TEST(Texts, FillAndDecode) {
    EXPECT_EQ(lpad("7", 3, "0"), "007");
    EXPECT_EQ(rpad("7", 3, "ab"), "7abab");
    EXPECT_EQ(lpad("1234", 3), "1234");
    EXPECT_EQ(urlDecode("a%26b+c%2f%zz%4"), "a&b+c/%zz%4");
    EXPECT_EQ(spaces2underbars("a b\tc").text, "a_b_c");
    EXPECT_EQ(underbars2spaces("a_b_c").count, 2);
    EXPECT_EQ(crc32("123456789"), 0x0376E6E7u);
}

}  // namespace
