#include "app/ui/scene_build/pages/course_page.h"

#include "app/ui/scene_build/bench/course_work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/pages/run_controls.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/system/app_config.h"
#include "platform/input/touch.h"

namespace app {
namespace {

constexpr char recordKey[] = "courseRecord";  // names of the courses that were learnt

void rememberCourse(const std::string& name) {
    platform::Json record = lib::getGameDataValue(recordKey);
    if (!record.is_object()) record = platform::Json::object();
    record[name] = true;
    lib::updateGameData(recordKey, record);
}

}  // namespace

CoursePage::CoursePage(BuildScene& scene, const CourseData& course)
    : CustomPage(scene, course), course(course), isStrict(course.mode == CourseMode::strict) {}

std::unique_ptr<WorkBench> CoursePage::onCreateWorkBench() {
    return std::make_unique<CourseWorkBench>(scene, *this, course);
}

std::unique_ptr<RunControls> CoursePage::onCreateRunControls() {
    worktable->machineMgr->listen<MissionCompleteEvent>(&controls, [this] { showNextCourseModeButton(); });
    if (!isStrict) return CustomPage::onCreateRunControls();

    worktable->machineMgr->listen<MarbleArrivedEvent>(&controls, [this] {
        if (!std::exchange(hasAdjustBackButton, true)) adjustBackButton();
    });
    constexpr double copyScale = 0.6;
    auto made = std::make_unique<RunControls>(
        *this,
        RunControls::Faces{{"play", "/buttons/play.png", [this] { playOnce(); }},
                           {"copy", "/scene/select/entry_select/copy.png", [this] { buildFreely(); }, copyScale}});
    made->setStartButtonVisible(false);
    return made;
}

void CoursePage::showNextCourseModeButton() {
    controls->setStartButtonVisible(true);
    controls->breathe();
}

// ---- Strict ----

void CoursePage::playOnce() {
    rememberCourse(course.name);
    start([this] {
        controls->switchToPlaying();
        controls->setStartButtonVisible(false);
    });
}

// Nothing is saved, and the way back stays open.
void CoursePage::start(std::function<void()> onStarted) {
    if (!isStrict) return CustomPage::start(std::move(onStarted));
    platform::touches().letGoOfAll();
    worktable->start();
    worktable->hide();
    if (onStarted) onStarted();
}

void CoursePage::saveEdits(std::function<void()> then, std::function<void()> stay) {
    if (isStrict) return then();
    CustomPage::saveEdits(std::move(then), std::move(stay));
}

void CoursePage::buildFreely() {
    CourseData free = course;
    free.mode = CourseMode::free;
    scene.restart(free);
}

// ---- Free ----

void CoursePage::onAfterStopPlayButtonPressed() {
    for (parts::Base* part : worktable->machineMgr->getOrderList()) part->setAlpha(1);
}

}  // namespace app
