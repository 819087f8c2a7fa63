#include "app/ui/scene_build/bench/course_scenery.h"

#include "app/model/scene_info.h"
#include "app/ui/scene_build/bench/base_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/scripts/base.h"
#include "platform/program/log.h"

namespace app {

using platform::Point;

bool CourseScenery::create(BaseBench& bench, const CourseData& course) {
    const auto creation = Creation::load(course.dataPath, course.systemBaseDir);
    if (!creation) {
        platform::log("course can't be read: " + course.dataPath);
        return false;
    }
    std::vector<PartRecord> scenery;
    for (PartRecord& record : creation->partsFor(Creation::Purpose::course))
        (record.isFixed ? missing : scenery).push_back(std::move(record));
    bench.machineMgr->edit(scenery);
    bench.machineMgr->noteSaved();  // it is all there already
    for (parts::Base* part : bench.machineMgr->list()) {
        if (!part->traits().isBoundary) continue;
        part->onCourseMode();
        regionMask = part;
    }
    bench.world->resetWorkGroup(creation->view);
    bench.machineMgr->updateObjectsView();
    return true;
}

bool CourseScenery::regionMaskContain(const parts::Base* part) const {
    if (!regionMask) return false;
    Point half = part->getWH() * 0.5, region = regionMask->getWH() * 0.5;
    for (Point corner : {Point{-half.x, -half.y}, Point{half.x, -half.y}, half, Point{-half.x, half.y}}) {
        Point at = regionMask->contentToLocal(part->localToContent(corner));
        constexpr double rounding = 1e-6;
        if (std::abs(at.x) > region.x + rounding || std::abs(at.y) > region.y + rounding) return false;
    }
    return true;
}

platform::Bounds CourseScenery::getRegionMaskBounds() const {
    if (!regionMask) return {};
    const Point half = regionMask->getWH() * 0.5;
    platform::Bounds box;
    for (Point corner : {Point{-half.x, -half.y}, Point{half.x, -half.y}, half, Point{-half.x, half.y}})
        box.add(regionMask->localToContent(corner));
    return box;
}

}  // namespace app
