#pragma once

#include <string>
#include <vector>

#include "app/ui/scene_build/records/part_record.h"

namespace app {

// What lets the marbles of a launcher go: a small machine of its own. "" = none, they just lie there.
struct LauncherInfo {
    std::string name = "assets/course/m2000/data.json";
    platform::Point offset{0, 112};  // from the middle of the marbles
};

// The record of a launcher that holds these marbles (rows of the catalogue), in rows of eight.
PartRecord constructFakeLancherData(const std::vector<PartRecord>& marbles, const LauncherInfo& launcher);

}  // namespace app
