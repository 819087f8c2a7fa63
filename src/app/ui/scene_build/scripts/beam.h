#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// The size of a part on its machine. Shapes are worked out around 0, 0, unturned and unmirrored.
struct ShapeSize {
    double width = 0, height = 0;
};

// One shape of a solid part. A new shape is a description and a few pure functions, not a class; rect.cpp has the simplest.
// Mirroring and turning are done for all of them by Beam.
struct BeamShape {
    std::string effect = "rectangle";  // draws it
    double marginX = 4, marginY = 4;   // the drawn rectangle is so much larger than the part, for its outline
    bool mirrorsTexture = false;
    bool isRect = false, isCircle = false, isPolygon = false;
    bool canBePinned = true;
    bool isStatic = false;                      // whatever its material says
    void (*limit)(ResizeAxis& axis) = nullptr;  // after the limits of the catalogue's row

    // Each fixture is a copy of the material with a shape at its final size. None: a box, 1 unit within the part.
    using Fixtures = std::vector<platform::Fixture>;
    Fixtures (*fixtures)(const platform::Fixture& material, const ShapeSize& size) = nullptr;
    // Whether a point of the box lies on the shape. None: everywhere in the box.
    bool (*contains)(platform::Point p, const ShapeSize& size) = nullptr;
    // Parameters that the effect has beside size, tiling and outline.
    void (*setParameters)(platform::Effect& effect, const ShapeSize& drawn) = nullptr;
};

// Taken off each half size of the boxes and walls of parts, so that neighbours on the grid don't rub.
inline constexpr double fixtureOffset = 1;

// A solid part: one body, drawn by a shape effect with the texture of its material.
class Beam : public Base {
public:
    explicit Beam(const BeamShape& shape) : shape(shape) {}
    void initialize(const PartRecord& info, const PartOptions& options) override;

    platform::Point getWH() const override { return nominal; }
    bool contains(double x, double y) const override { return shape.canBePinned && touchContains(x, y); }
    bool touchContains(double x, double y) const override;
    void onSelected() override;
    void onDeselected() override;
    void start(IMachine& machine) override;

    ShapeSize shapeSize() const;

protected:
    // For classes that are more than a shape. The defaults follow the description.
    virtual void onSetShaderEffect(const std::string& texture);
    virtual std::vector<platform::Fixture> onCreateFixtures(const platform::Fixture& material) const;
    std::vector<platform::Fixture> onCreateDetectorFixtures() override;
    void setShaderParams(platform::Effect& effect) override;
    void fitSurface() override;

    const BeamShape& shape;
    GodotSprite* bodySprite = nullptr;  // of `body`
    platform::Point nominal;            // size of the shape, before the part's scale

private:
    std::vector<platform::Fixture> fixturesNow() const;
};

}  // namespace app::parts
