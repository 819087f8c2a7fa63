#pragma once

#include "app/ui/scene_build/scripts/pictures/outline_body.h"

namespace app::parts {

// What the player has cut out of a material with a finger. Its record carries the outline, wherever that was drawn.
class Polygon : public Beam {
public:
    Polygon();
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void fromData(const PartRecord& record) override;
    void createFracturedEffect(lib::TimerManager& timers, platform::DisplayObject* struck) override;
    void stop(bool noDetector = false) override;
    void updateView() override;

protected:
    void createSurface() override;
    void onSetShaderEffect(const std::string& texture) override;
    void setOutlineColor(const platform::Color& color) override;
    Form onCreateFixtures(const ShapeSize& size) const override;
    bool isOnShape(platform::Point p, const ShapeSize& size) const override;

private:
    class Edge;
    std::optional<OutlineBody> outline;
    Edge* line = nullptr;  // around the surface
};

}  // namespace app::parts
