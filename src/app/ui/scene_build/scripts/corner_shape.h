#pragma once

#include <vector>

#include "app/ui/scene_build/scripts/base.h"
#include "platform/basics/geometry.h"

namespace app::parts {

// What a part has beside Base when the player drags its corners one by one. Points lie on the screen, in the order of
// the tool's handles: left top, right top, right bottom, left bottom; a triangle's are a, b, c.
class ICornerShape {
public:
    using Points = std::vector<platform::Point>;
    virtual ~ICornerShape() = default;

    virtual Points getPoints() const = 0;
    virtual bool checkEdit(const Points& points) const { return false; }  // true: it can't take this shape
    // Base's updateEditView, after which every corner goes to its point.
    virtual void editCorners(double sx, double sy, double dx, double dy, const Points& points) = 0;
};
inline ICornerShape& cornersOf(Base* part) { return dynamic_cast<ICornerShape&>(*part); }

}  // namespace app::parts
