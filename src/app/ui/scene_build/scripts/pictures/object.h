#pragma once

#include "app/ui/scene_build/scripts/pictures/outline_body.h"

namespace app::parts {

// A thing that is a picture: a ball, a fruit, a wheel. Its row says whether its body is a disc, the picture's box or
// the outline of what is seen.
class Object : public Beam {
public:
    Object();
    void initialize(const PartRecord& info, const PartOptions& options) override;

protected:
    void createSurface() override;
    void onSetShaderEffect(const std::string&) override {}
    Form onCreateFixtures(const ShapeSize& size) const override;
    bool isOnShape(platform::Point p, const ShapeSize& size) const override;

private:
    enum class FixtureType { circle, rect, polygon };
    FixtureType fixtureType = FixtureType::polygon;
    std::optional<OutlineBody> touchShape;  // of a polygon: what is seen of the picture
};

}  // namespace app::parts
