#pragma once

#include "app/ui/scene_build/pages/custom_page.h"

namespace app {

// The page of a course on which the player builds with everything that there is. It is saved like a creation.
class TotallyFreeCoursePage : public CustomPage {
public:
    TotallyFreeCoursePage(BuildScene& scene, const CourseData& course) : CustomPage(scene, course), course(course) {}

protected:
    std::unique_ptr<WorkBench> onCreateWorkBench() override;
    const CourseData course;
};

// The same for one of a chain of courses: when it is done, the next one opens.
class GameCoursePage : public TotallyFreeCoursePage {
public:
    using TotallyFreeCoursePage::TotallyFreeCoursePage;

protected:
    std::unique_ptr<WorkBench> onCreateWorkBench() override;

private:
    void onComplete(platform::Group* marblesGroup);
};

}  // namespace app
