#include "platform/physics/particles.h"
#include "support/script_test.h"

using namespace scripts;
using platform::Ref;

namespace {

class Waters : public ScriptTest {
protected:
    std::vector<double> tiles(int from) {  // the x of the three tiles of a row
        auto* water = dynamic_cast<platform::Group*>(object("river")->view->parent()->child(0));
        std::vector<double> x;
        for (int i = from; i < from + 3; ++i) x.push_back(water->child(i)->x());
        return x;
    }
    platform::ParticleSystem* pool(int number = 0) {
        auto* snapshot = dynamic_cast<platform::Snapshot*>(host.manager.grounds->child(number));
        return snapshot ? dynamic_cast<platform::ParticleSystem*>(snapshot->group()->child(0)) : nullptr;
    }
};

TEST_F(Waters, Flow) {
    show({box("river", {}, {1000, 700, 993, 100}), box("stone", {}, {1000, 700})});
    for (int i = 0; i < 2; ++i) run("water", "river");
    EXPECT_FALSE(object("river")->view->isVisible());
    EXPECT_EQ(object("river")->view->parent()->numChildren(), 3);
    EXPECT_EQ(tiles(0), (std::vector<double>{7, 1000, 1993}));
    ticks(1);
    EXPECT_EQ(tiles(0), (std::vector<double>{10, 1003, 10 - 993.0}));  // the last one has gone round
    EXPECT_EQ(tiles(3), (std::vector<double>{13, 1006, 13 - 993.0}));
    ticks(9);
    save("water");  // one more
    EXPECT_EQ(tiles(3)[1], 1066);
    object("river")->view->parent()->setPosition(0, 3000);
    ticks(5);
    EXPECT_EQ(tiles(3)[1], 1066);
    Ref<platform::DisplayObject> water = object("river")->view->parent()->child(0);
    root().clear();
    EXPECT_TRUE(water->isRemoved());
    ticks(1);
}

TEST_F(Waters, FillAPool) {
    platform::physics().start();
    show({box("spring", {}, {1000, 500}), box("floor", {}, {1000, 1300, 1400, 60, "static"}),
          box("left", {}, {500, 1000, 60, 700, "static"}), box("right", {}, {1500, 1000, 60, 700, "static"})});
    run("waterpool", "spring");
    const platform::Bounds block = pool()->localBounds();
    EXPECT_NEAR(block.width(), 256, 30);
    EXPECT_NEAR(block.height(), 2000, 40);
    EXPECT_NEAR(block.centre().y, 500, 5);
    const int mostDrops = 3000;  // what a tick has time for
    EXPECT_LT(pool()->count(), mostDrops);
    wait(2000);
    save("waterpool");
    EXPECT_GT(pool()->localBounds().width(), 900);

    run("waterpool,amount=20000;waterpool,amount=1", "spring");
    EXPECT_LT(pool(1)->count(), mostDrops);
    EXPECT_GT(pool(2)->count(), 20);
    root().clear();
    EXPECT_EQ(host.manager.grounds->numChildren(), 0);
}

TEST_F(Waters, StandStillWhenNobodySeesThem) {
    platform::physics().start();
    show({box("spring", {}, {1000, 500})});
    run("waterpool,amount=20", "spring");
    host.manager.grounds->setPosition(0, 9000);
    ticks(2);
    const double before = pool()->positions()[0].y;
    ticks(10);
    EXPECT_EQ(pool()->positions()[0].y, before);
    host.manager.grounds->setPosition(0, 0);
    ticks(10);
    EXPECT_GT(pool()->positions()[0].y, before);
}

}  // namespace
