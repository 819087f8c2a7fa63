#include "app/ui/scene_build/pages/spare/step_controller.h"

#include "support/game_test.h"

using namespace app;

namespace {

class StepControllerTest : public GameTest {
protected:
    StepControllerTest() {
        gotoScene(scene_info::gallery());
        ticks(60);
        auto note = [this](const char* what) { return [this, what] { told += what; }; };
        steps = currentScene()->view()->add<StepController>(
            *currentScene(), StepController::Page{note("draw "),
                                                  [this](std::function<void()> onReady) {
                                                      told += "attach ";
                                                      ready = std::move(onReady);
                                                  },
                                                  note("finish "), note("leave ")});
    }
    std::string seen() {
        std::string names;
        for (const char* name : {"step on", "confirm", "step back", "arrow"})
            if (!things(name, steps).empty()) names += std::string(name) + ", ";
        return names;
    }
    std::string told;
    std::function<void()> ready;
    platform::Ref<StepController> steps;
};

TEST_F(StepControllerTest, LeadsThroughBothStepsAndBack) {
    EXPECT_EQ(seen(), "arrow, ");
    steps->setCurrentStep(StepController::DRAW);
    EXPECT_EQ(seen(), "step on, arrow, ");
    tap("step on");
    ticks(30);
    EXPECT_EQ(seen(), "step back, ");
    EXPECT_TRUE(steps->checkStatus("forward"));
    ready();
    tap("confirm");
    tap("step back");
    ticks(30);
    EXPECT_EQ(seen(), "step on, arrow, ");
    tap("arrow");
    ticks(30);
    tap("leave");
    EXPECT_EQ(told, "draw attach finish draw leave ");
}

TEST_F(StepControllerTest, AStepThatIsNotThereIsTheLastOne) {
    steps->setCurrentStep(5);
    EXPECT_TRUE(steps->isTargetStep(StepController::ATTACH));
    steps->next();
    EXPECT_EQ(steps->getCurrentStep(), StepController::ATTACH);
}

}  // namespace
