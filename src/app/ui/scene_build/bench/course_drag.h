#pragma once

#include "app/ui/scene_build/bench/course_scenery.h"

namespace app {

class CourseStrip;
class CourseWorkBench;

// A piece of a strict course stays when it is dropped onto its own outline.
class StrictCourseDrag : public PartDrag {
public:
    StrictCourseDrag(CourseWorkBench& bench, CourseStrip& strip);
    void begin(parts::Base* part, const platform::TouchEvent& event) override;

protected:
    void drop(parts::Base* part, const platform::Json& before) override;

private:
    CourseWorkBench& bench;
    CourseStrip& strip;
};

// Pieces of a free course may lie anywhere in its region.
class FreeCourseDrag : public RegionDrag {
public:
    FreeCourseDrag(CourseWorkBench& bench, const CourseScenery& scenery, CourseStrip& strip);
    void move(parts::Base* part, platform::Point way) override;

protected:
    void drop(parts::Base* part, const platform::Json& before) override;

private:
    CourseStrip& strip;
};

}  // namespace app
