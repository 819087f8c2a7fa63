/*
 * Checks the order in which scenes are told of a change, and what becomes of their views. Every
 * scene writes its steps, with the previous and current names at that moment, into one shared
 * string, which the test clears before each stretch it compares. Ticking the loop carries a fade
 * to its end.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/display/scene.h"
#include "platform/program/loop.h"

using namespace platform;

namespace {

std::string steps;

class Told : public Scene {
public:
    explicit Told(std::string name) : name(std::move(name)) {}
    void create() override { tell("create"); }
    void show(Phase phase) override { tell(phase == Phase::will ? "show" : "shown"); }
    void hide(Phase phase) override { tell(phase == Phase::will ? "hide" : "hidden"); }
    void destroy() override { tell("destroy"); }

private:
    void tell(const std::string& step) {
        steps += name + " " + step + " (" + scenes().previousName() + ">" + scenes().currentName() + ")\n";
    }
    std::string name;
};

// What the old screen still has is cleaned up before the new one is made, and both are there while one becomes the other.
TEST(Scenes, ChangeInOneOrder) {
    // The factory runs anew for each visit, so the second "a" below is a fresh scene.
    for (const char* name : {"a", "b"}) scenes().define(name, [name] { return std::make_unique<Told>(name); });
    scenes().define("broken", []() -> std::unique_ptr<Scene> { throw std::runtime_error("it can't be made"); });
    ASSERT_TRUE(scenes().gotoScene("a"));
    EXPECT_FALSE(scenes().gotoScene("unknown"));
    EXPECT_FALSE(scenes().gotoScene("broken"));
    steps.clear();
    // Holding the view lets the test ask about it after its scene is destroyed.
    Ref<Group> old = scenes().current()->view();
    ASSERT_TRUE(scenes().gotoScene("b", {SceneChange::Effect::fade, 300, {}}));
    EXPECT_FALSE(scenes().gotoScene("a"));
    // The first step still reads ">a": neither failed attempt touched the names.
    EXPECT_EQ(steps, "a hide (>a)\nb create (a>b)\nb show (a>b)\n");
    // At 60 ticks a second, 300 ms are 18 ticks: 17 leave the fade running, and two more finish
    // it.
    for (int i = 0; i < 17; ++i) loop().tick();
    EXPECT_TRUE(old->isOnStage());
    steps.clear();
    for (int i = 0; i < 2; ++i) loop().tick();
    EXPECT_EQ(steps, "a hidden (a>b)\nb shown (a>b)\na destroy (a>b)\n");
    EXPECT_TRUE(old->isRemoved());
    EXPECT_FALSE(scenes().isChanging());

    // The end comes in the middle of a change.
    ASSERT_TRUE(scenes().gotoScene("a", {SceneChange::Effect::fade, 300, {}}));
    Ref<Group> last = scenes().current()->view();
    steps.clear();
    scenes().end();
    // Ending first completes the running change, then takes the new scene through its own hiding
    // and destruction.
    EXPECT_EQ(steps, "b hidden (b>a)\na shown (b>a)\nb destroy (b>a)\na hide (b>a)\na hidden (b>a)\na destroy (b>a)\n");
    EXPECT_TRUE(last->isRemoved());
    EXPECT_FALSE(scenes().current());
}

}  // namespace
