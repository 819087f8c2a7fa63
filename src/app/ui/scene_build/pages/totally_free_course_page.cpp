/*
 * Gives the two course pages their benches and handles the end of a game course. The bench of
 * GameCoursePage reports completion through a callback; the page then works out the next course,
 * records it as opened and shows a popup that leads on, restarts or leaves.
 */
#include "app/ui/scene_build/pages/totally_free_course_page.h"

#include "app/ui/scene_build/bench/totally_free_course_work_bench.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/status/game_complete.h"
#include "lib/system/app_config.h"

namespace app {
namespace {

constexpr char openedKey[] = "openedGameCourseNum";

// The stored number only grows: with 5 stored, opening 3 changes nothing. A value that is not a
// number is overwritten.
void openGameCourse(int number) {
    const platform::Json opened = lib::getGameDataValue(openedKey, 1);
    if (!opened.is_number() || opened < number) lib::updateGameData(openedKey, number);
}

}  // namespace

std::unique_ptr<WorkBench> TotallyFreeCoursePage::onCreateWorkBench() {
    return std::make_unique<TotallyFreeCourseWorkBench>(scene, *this, course);
}

std::unique_ptr<WorkBench> GameCoursePage::onCreateWorkBench() {
    auto bench = std::make_unique<GameCourseWorkBench>(scene, *this, course);
    bench->onComplete = [this](platform::Group* marblesGroup) { onComplete(marblesGroup); };
    return bench;
}

void GameCoursePage::onComplete(platform::Group* marblesGroup) {
    CourseData next = course;
    ++next.courseIndex;
    // courseIndex counts from 1, the list from 0. With 10 courses, finishing number 9 gives 10,
    // found at position 9; finishing number 10 gives 11, and there is no next one.
    const bool hasNextCourse = next.courseIndex <= static_cast<int>(course.courseItems.size());
    if (hasNextCourse) {
        const CourseItem& item = course.courseItems[static_cast<std::size_t>(next.courseIndex - 1)];
        next.name = item.name;
        next.dataPath = item.dataPath;
        openGameCourse(next.courseIndex);
    }
    auto leave = [this] {
        stop();
        scene.back();
    };
    auto popup = platform::make<GameComplete>(
        scene, GameComplete::Options{.hasNextCourse = hasNextCourse,
                                     .onNext = [this, next] { scene.restart(next); },
                                     .onRestart = [this] { scene.restart(course); },
                                     .onBack = leave,
                                     .marblesGroup = marblesGroup});
    scene.view()->insert(popup);
    popup->popup();
}

}  // namespace app
