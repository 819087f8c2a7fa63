#include "app/ui/scene_build/records/launcher_record.h"

#include "app/ui/scene_build/records/creation.h"

namespace app {
namespace {
constexpr int marblesInRow = 8;
constexpr double marbleStep = 64;
}  // namespace

PartRecord constructFakeLancherData(const std::vector<PartRecord>& marbles, const LauncherInfo& launcher) {
    Creation inside;
    inside.version = 2.2;
    platform::Bounds area;
    for (const PartRecord& row : marbles) {
        int i = static_cast<int>(inside.parts.size());
        PartRecord marble;
        marble.script = row.script;
        marble.name = row.name;
        marble.params = row.params;
        marble.materialName = "marble0";
        marble.index = i + 1;
        lib::Pose pose = row.transform.value_or(lib::Pose{});
        marble.transform = {marbleStep * (i % marblesInRow), marbleStep * (i / marblesInRow), 0, pose.xScale,
                            pose.yScale};
        area.add(platform::Point{marble.transform->x, marble.transform->y});
        inside.parts.push_back(std::move(marble));
    }
    if (!launcher.name.empty()) {
        PartRecord component;
        component.script = "component_from_level";
        component.name = launcher.name;
        component.index = static_cast<double>(inside.parts.size() + 1);
        platform::Point at = area.centre() + launcher.offset;
        component.transform = {at.x, at.y};
        inside.parts.push_back(std::move(component));
    }

    PartRecord record;
    record.script = "marble_lancher";
    record.creation = inside.toJson();
    record.creation.erase("editTimes");
    record.index = 1;
    return record;
}

}  // namespace app
