#include "scripts/action_manager.h"
#include "support/script_test.h"

using namespace scripts;
using platform::Ref;

namespace {

using Core = ScriptTest;

TEST_F(Core, PropertiesAreCheckedByTheirSchema) {
    show({box("a")});
    notes(*object("a")).attributes["id"] = "7";
    root().variables["half"] = 2.5;
    const std::pair<const char*, const char*> cases[] = {
        {"counter,delta=1001", "property delta max value is 1000, and now is1001, target=7"},
        {"counter,delta=-1000.5", "property delta min value is -1000, and now is-1000.5, target=7"},
        {"counter,delta=$half", ""},
        {"counter,delta=$none", "property delta is no number but nil, target=7"},
        {"event_dispatcher,event=%", "property event max len is 100, and now is101, target=7"},
        {"collide_began,order={}", "property with is required, target=7"},
        {"collide_began,with=", "property with is required, target=7"},
        {"speed1", "action name speed1 not exists, target=a"},
        {"npc_train", "action name npc_train not exists, target=a"},
        {"test", "action test does nothing"},
        {"prop,target=b", "target b not exist in root (!a)"},
        {"load", "property name is required, target=7"},
    };
    for (auto [script, message] : cases) {
        std::string text = script;
        if (text.back() == '%') text.replace(text.size() - 1, 1, std::string(101, 'x'));
        EXPECT_EQ(errorOf([&] { run(text, "a"); }), message) << script;
    }
    EXPECT_EQ(create(root(), "destroy", object("a"), {})->actionName, "remove");
    EXPECT_EQ(create(root(), "enable_car_ctrl", object("a"), {})->actionName, "enable_ctrl");
}

TEST_F(Core, OtherPropertiesAreTypedByTheirText) {
    show({box("a")});
    root().variables["v"] = "seen";
    Ref<Action> action = createAction(root(), "counter,delta=2.5,a=int#12,b=bool#no,c=bool#false,d=x,e=$v,f=#ff0000",
                                      object("a"), {{"ext_n", 3}, {"n", 3}, {"id", Callback([](auto&) {})}});
    EXPECT_EQ(action->number("delta"), 2.5);
    std::string shown;
    for (const auto& [key, value] : action->extension) shown += key + ":" + value.toText() + " ";
    EXPECT_EQ(shown, "a:12 b:true c:false d:x e:seen ext_n:3 f:#ff0000 target:object ");
    EXPECT_TRUE(action->value("id").callback());
}

TEST_F(Core, ADelayedActionEndsWithItsContextOnly) {
    show({box("a"), box("b")});
    auto inserted = session->newContext(root(), object("a"), true);
    runActions(*inserted, "prop,delay=100,alpha=0.5", object("b"));
    object("b")->view->removeSelf();
    levels::LevelObject& b = *level->loadedSprites[1];
    wait(60);
    EXPECT_EQ(b.view->alpha(), 1);
    wait(60);
    EXPECT_EQ(b.view->alpha(), 0.5);
    runActions(*inserted, "prop,delay=100,alpha=0.25", &b);
    inserted->end();
    runActions(*inserted, "prop,delay=100,alpha=0.25", &b);  // too late
    wait(150);
    EXPECT_EQ(b.view->alpha(), 0.5);
}

TEST_F(Core, ContextsAreFoundByTheObjectThatMadeThem) {
    show({box("a"), box("b")});
    auto first = session->newContext(root(), object("a"), false);
    auto second = session->newContext(root(), object("b"), false);
    auto third = session->newContext(*first, nullptr, false);
    EXPECT_EQ(third->parent(), second);
    EXPECT_EQ(findContext(*third, "b", level), second);
    EXPECT_EQ(findContext(*third, "nobody", level), &root());
    auto boat = platform::make<FakeCar>(host.calls, "boat");
    second->car = boat.get();
    runActions(root(), "disable_ctrl,role=b", object("a"));
    EXPECT_EQ(host.calls.take(), "game.setCarControllable false, boat.stopImmediately");

    root().variables["x"] = 1;
    EXPECT_TRUE(getVariable(*first, "$x").isNothing());
    second->clear();
    EXPECT_EQ(third->parent(), first);
    EXPECT_EQ(first->next(), third);
    first->clear();
    root().clear();
    EXPECT_EQ(&session->root(), &root());  // the way to the game stays
    EXPECT_EQ(root().next(), third);
}

TEST_F(Core, ChanceNeverRunsOutOfNumbers) {
    std::vector<int> taken{2};
    std::vector<int> drawn = randomSomeUnique(1, 5, 3, taken);
    EXPECT_EQ(std::set<int>(drawn.begin(), drawn.end()).size(), 3u);
    EXPECT_EQ(taken.size(), 4u);
    EXPECT_EQ(randomSomeUnique(1, 5, 3, taken).size(), 1u);
}

}  // namespace
