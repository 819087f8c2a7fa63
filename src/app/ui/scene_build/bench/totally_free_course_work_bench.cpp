#include "app/ui/scene_build/bench/totally_free_course_work_bench.h"

#include "app/ui/scene_build/bench/play_mode.h"
#include "app/ui/scene_build/machine/course_machine_manager.h"
#include "app/ui/scene_build/records/creation.h"

namespace app {

TotallyFreeCourseWorkBench::TotallyFreeCourseWorkBench(MyScene& scene, BenchPage& page, const CourseData& course)
    : WorkBench(scene, page), course(course) {}

void TotallyFreeCourseWorkBench::initialize(const SceneData& sceneData) {
    WorkBench::initialize(sceneData);
    createCourse();
}

std::unique_ptr<MachineManager> TotallyFreeCourseWorkBench::onCreateMachineManger() {
    return std::make_unique<TotallyFreeCourseMachineManager>(*this);
}

void TotallyFreeCourseWorkBench::createCourse() {
    if (auto opened = scenery.create(*this, course)) beginAs(std::move(*opened));
    static_cast<TotallyFreeCourseMachineManager&>(*machineMgr).keepScenery();
    changePickersBehaviour();
}

void TotallyFreeCourseWorkBench::changePickersBehaviour() {
    machineMgr->drag = std::make_unique<RegionDrag>(*machineMgr, scenery);
}

void GameCourseWorkBench::onSetMissionCompleteListener() { playMode->onSetMissionCompleteListener(onComplete); }

}  // namespace app
