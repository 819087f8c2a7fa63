#pragma once

#include "app/ui/scene_build/scripts/shapes/beam.h"

namespace app::parts {

// A dark band of rollers whose two ends may have different heights. They are those of the level file's four corners, and
// keep their proportion at any size.
class RollerChain : public Beam {
public:
    RollerChain();
    void initialize(const PartRecord& info, const PartOptions& options) override;

protected:
    void onSetShaderEffect(const std::string& texture) override;
    void setShaderParams(platform::Effect& effect) override;
    Form onCreateFixtures(const ShapeSize& size) const override;
    bool isOnShape(platform::Point p, const ShapeSize& size) const override;

private:
    Points cornersAt(const ShapeSize& size) const;
    double left = 1, right = 1;  // heights of the ends as parts of the whole
};

}  // namespace app::parts
