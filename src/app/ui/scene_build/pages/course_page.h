#pragma once

#include "app/ui/scene_build/pages/custom_page.h"

namespace app {

// The page of a course. A strict one is run once, when all its pieces are in, and then offers the same course to build
// freely. A free one is built and saved like a creation of the player's own.
class CoursePage : public CustomPage {
public:
    CoursePage(BuildScene& scene, const CourseData& course);

    void start(std::function<void()> onStarted = {}) override;
    void saveEdits(std::function<void()> then, std::function<void()> stay = {}) override;
    void onAfterStopPlayButtonPressed() override;
    bool isFreelyBuilt() const override { return false; }
    void showNextCourseModeButton();  // the mission is complete

protected:
    std::unique_ptr<WorkBench> onCreateWorkBench() override;
    std::unique_ptr<RunControls> onCreateRunControls() override;

private:
    void playOnce();
    void buildFreely();
    const CourseData course;
    const bool isStrict;
    bool hasAdjustBackButton = false;
};

}  // namespace app
