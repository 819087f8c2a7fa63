#include "support/script_test.h"

using namespace scripts;
using platform::Ref;

namespace {

// A character of the game, made to play what scripts tell.
class FakeRole : public SkelRole {
public:
    FakeRole(Calls& calls) : calls(calls) {
        skel = app::SkelAnimation::create("monster_circle");
        insert(skel);
    }
    app::SkelAnimation::TrackEntryRef playAnim(const std::string& name, Play options) override {
        calls("play", name, options.loops, options.trackIndex);
        onComplete = std::move(options.onComplete);
        return skel->play(options.trackIndex, "normal", {.loop = options.loops});
    }
    std::function<void()> onComplete;

private:
    Calls& calls;
};

class Skel : public ScriptTest {
protected:
    Ref<FakeRole> role = platform::make<FakeRole>(host.calls);
};

TEST_F(Skel, ACharacterTakesTheObjectsPlace) {
    show({box("a", {{"onLoad", "prop,alpha=0.5"}, {"onPlayerTrigger", "event_dispatcher,event=n"}},
              {.x = 500, .y = 500, .width = 50, .height = 100, .body = "static"}),
          box("b")});
    int heard = 0;
    host.game_->sigRegister("n", [&](const Properties&) { ++heard; });
    Ref<platform::DisplayObject> old = object("a")->view;
    old->setXScale(-1);
    object("a")->lhUserCustomInfo["onLoad"] = "skel,name=x,onComplete={a;b};prop,alpha=0.5";
    run("skel,name=monster,play=eat,after=rest,physics=dynamic,onComplete={event_dispatcher,event=n}", "a",
        {{"ext_role", Value(role)}});
    EXPECT_EQ(object("a")->view, role);
    EXPECT_EQ(object("a")->lhUserCustomInfo["onLoad"], "prop,alpha=0.5");
    EXPECT_EQ(role->alpha(), 0.5);
    EXPECT_FALSE(old->isVisible());
    EXPECT_EQ(role->xScale(), -1);
    EXPECT_LE(role->skel->contentWidth(), 50.5);
    EXPECT_NEAR(role->y() + role->boundsInParent().height() / 2, 550, 1);
    EXPECT_TRUE(role->body());
    EXPECT_EQ(role->parent()->indexOf(role) + 1, role->parent()->indexOf(old));

    EXPECT_EQ(host.calls.take(), "play eat false 0");
    role->onComplete();
    EXPECT_EQ(host.calls.take(), "play rest true 0");
    EXPECT_EQ(heard, 1);
    session->customSignal.emit(*object("a"), Trigger::playerTrigger);
    EXPECT_EQ(heard, 2);
    run("skel", "a");
    EXPECT_EQ(role->skel->getCurrentName(0), "");
    run("skel,play=normal;skel,play=normal", "a");  // it plays that already
    EXPECT_EQ(host.calls.take(), "play normal true 0");
    run("remove", "a");
    EXPECT_TRUE(role->isRemoved());
    EXPECT_EQ(errorOf([&] { run("skel,name=x", "b"); }), "skel x not exists, target=b");
    EXPECT_EQ(errorOf([&] { run("skel,onComplete=", "b"); }),
              "property onComplete min len is 1, and now is0, target=nil");
}

}  // namespace
