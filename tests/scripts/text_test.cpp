#include <gtest/gtest.h>

#include "scripts/script_text.h"

using namespace scripts;

namespace {

std::string shown(const std::vector<ActionText>& actions) {
    std::string text;
    for (const ActionText& action : actions) {
        text += "[" + action.name;
        for (const auto& [key, value] : action.properties) text += " " + key + ":" + value;
        text += "]";
    }
    return text;
}

TEST(ScriptText, IsReadWhateverItsSpaces) {
    const std::pair<const char*, const char*> cases[] = {
        {"move_to,goal=a,speed=5;prop,alpha=1", "[move_to goal:a speed:5][prop alpha:1]"},
        {" mo ve_to ,\n goal = a ,speed=\t5 ; prop,al pha=1 ", "[move_to goal:a speed:5][prop alpha:1]"},
        {"let,order={a,b=1;c,d={e;f}};g", "[let order:{a,b=1;c,d={e;f}}][g]"},
        {"a,,b=1,;;c", "[a b:1][c]"},
        {"a,b=c=d", "[a b=c:d]"},
        {"a,b=x{c;d}y", "[a b:{c;d}]"},
        {"a,b,c=", "[a c:]"},
        {"a,b={c;d", "[a b:{c][d]"},
        {"", ""},
    };
    for (const auto& [script, expected] : cases) EXPECT_EQ(shown(readActions(script)), expected) << script;
    EXPECT_EQ(readAction("a,b=1;c").properties.at("b"), "1;c");
}

TEST(ScriptText, GivesItsSettings) {
    std::string script = "with=a;tips,x={with=b;c};with=d;end,with=e";
    EXPECT_EQ(takeSetting(script, "with"), "a");
    EXPECT_EQ(script, "tips,x={with=b;c};end,with=e");
    EXPECT_FALSE(takeSetting(script, "from"));
    EXPECT_EQ(insideBraces("x{a{b}c}y"), "a{b}c");
    EXPECT_EQ(insideBraces("a"), "");
    EXPECT_EQ(readNames("{a,b,,c}"), (std::vector<std::string>{"a", "b", "c"}));
}

}  // namespace
