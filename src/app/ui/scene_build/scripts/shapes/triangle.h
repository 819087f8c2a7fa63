#pragma once

#include "app/ui/scene_build/scripts/corner_shape.h"
#include "app/ui/scene_build/scripts/shapes/beam.h"

namespace app::parts {

// A free triangle's corners are dragged one by one, and its box always spans all three. An isosceles one keeps its top
// in the middle and is resized as a whole.
class Triangle : public Beam, public ICornerShape {
public:
    enum class Kind { free, isosceles };
    explicit Triangle(Kind kind = Kind::free);
    Points getPoints() const override;
    void editCorners(double sx, double sy, double dx, double dy, const Points& points) override;
    PartRecord toData() const override;
    void fromData(const PartRecord& record) override;

protected:
    void setShaderParams(platform::Effect& effect) override;
    Form onCreateFixtures(const ShapeSize& size) const override;
    bool isOnShape(platform::Point p, const ShapeSize& size) const override;
    platform::Point centreAt(const ShapeSize& size) const override;

private:
    void setCorners(const Points& ownPoints);
    Points cornersAt(const ShapeSize& size) const;

    const Kind kind;
    Points uniformPoints;  // as parts of half the size
};

}  // namespace app::parts
