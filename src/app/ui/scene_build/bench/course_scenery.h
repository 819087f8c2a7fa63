#pragma once

#include <optional>
#include <vector>

#include "app/ui/scene_build/machine/part_drag.h"
#include "app/ui/scene_build/records/part_record.h"
#include "platform/display/display.h"

namespace app {

class BaseBench;
struct CourseData;
struct Creation;

// What a course brings along, beside the pieces that the player is to place.
class CourseScenery {
public:
    // Builds it on the bench, as its author left it. Answers the course's file; nothing when it can't be read.
    std::optional<Creation> create(BaseBench& bench, const CourseData& course);
    const std::vector<PartRecord>& pieces() const { return missing; }

    // Whether the whole part lies in the region where building is allowed. A course without one allows it nowhere.
    bool regionMaskContain(const parts::Base* part) const;
    platform::Bounds getRegionMaskBounds() const;  // on the screen
    // How far the part is from lying inside, on the screen. One that is too large goes to the middle.
    platform::Point wayInside(const parts::Base* part) const;

private:
    platform::Bounds boxInRegion(const parts::Base* part) const;
    std::vector<PartRecord> missing;
    platform::Ref<parts::Base> regionMask;
};

// On a course, parts stay only within its region.
class RegionDrag : public PartDrag {
public:
    RegionDrag(MachineManager& machine, const CourseScenery& scenery, const std::string& trail = "f_build")
        : PartDrag(machine, trail), scenery(scenery) {}
    bool mayStay(const parts::Base* part) const override { return isInWorld(part) && PartDrag::mayStay(part); }
    bool isInWorld(const parts::Base* part) const override { return scenery.regionMaskContain(part); }
    bool hasRoom(const platform::Bounds& box) const override;

protected:
    bool settle(parts::Base* part, double leastSeen) const override;
    const CourseScenery& scenery;
};

}  // namespace app
