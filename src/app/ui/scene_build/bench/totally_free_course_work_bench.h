#pragma once

#include "app/ui/scene_build/bench/course_scenery.h"
#include "app/ui/scene_build/bench/work_bench.h"

namespace app {

// The whole bench on a course: what the course brings along stands still, and the player builds whatever he likes in its
// region.
class TotallyFreeCourseWorkBench : public WorkBench {
public:
    TotallyFreeCourseWorkBench(MyScene& scene, BenchPage& page, const CourseData& course);
    void initialize(const SceneData& sceneData) override;

    bool regionMaskContain(const parts::Base* part) const { return scenery.regionMaskContain(part); }

protected:
    std::unique_ptr<MachineManager> onCreateMachineManger() override;

    const CourseData course;

private:
    void createCourse();
    void changePickersBehaviour();
    CourseScenery scenery;
};

// The bench of a chain of courses. What a course is fed with lies there already, and nobody gets more of it.
class GameCourseWorkBench : public TotallyFreeCourseWorkBench {
public:
    using TotallyFreeCourseWorkBench::TotallyFreeCourseWorkBench;
    std::function<void(platform::Group* marblesGroup)> onComplete;  // a little after the mission

protected:
    bool hasSkinPicker() const override { return false; }
    void onSetMissionCompleteListener() override;
};

}  // namespace app
