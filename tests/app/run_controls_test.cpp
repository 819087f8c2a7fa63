#include "app/ui/scene_build/pages/play_mode_buttons.h"

#include <gtest/gtest.h>

TEST(RunControls, TheSpeedSliderHasARestingMiddle) {
    struct Case {
        double slider, timeScale;
        int numSteps;
    };
    for (const Case& each : {Case{0, 1 / 16.0, 2}, Case{0.03, 1 / 16.0, 2}, Case{0.1, 1 / 8.0, 2}, Case{0.39, 0.5, 2},
                             Case{0.4, 1, 2}, Case{0.5, 1, 2}, Case{0.6, 1, 2}, Case{0.61, 1, 3}, Case{1, 1, 8}}) {
        app::RunSpeed speed = app::runSpeed(each.slider);
        EXPECT_DOUBLE_EQ(speed.timeScale, each.timeScale) << each.slider;
        EXPECT_EQ(speed.numSteps, each.numSteps) << each.slider;
    }
}
