#pragma once

#include "app/ui/scene_build/scripts/corner_shape.h"
#include "app/ui/scene_build/scripts/shapes/beam.h"

namespace app::parts {

// A beam whose left and right end may have different heights, centred on one line. Rounded, it is the hull of two
// discs.
class RoundedCone : public Beam, public ICornerShape {
public:
    enum class Ends { round, flat };
    explicit RoundedCone(Ends ends = Ends::round);

    Points getPoints() const override;
    bool checkEdit(const Points& points) const override;
    void editCorners(double sx, double sy, double dx, double dy, const Points& points) override;
    PartRecord toData() const override;
    void fromData(const PartRecord& record) override;

protected:
    void setShaderParams(platform::Effect& effect) override;
    Form onCreateFixtures(const ShapeSize& size) const override;
    bool isOnShape(platform::Point p, const ShapeSize& size) const override;

private:
    void setHeights(double left, double right);  // on the machine, as seen before the part is turned
    Points cornersAt(const ShapeSize& size) const;
    Points cornersOfRecord() const;
    bool isMirrored() const { return pose().xScale < 0; }

    const Ends ends;
    struct {
        double left = 0.5, right = 1;
    } rab;  // heights of the ends as parts of the whole, before mirroring
};

}  // namespace app::parts
