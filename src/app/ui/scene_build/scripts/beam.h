#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// The size of a part on its machine: what fixtures, hit tests and effects are worked out from. The part is centred on
// 0, 0 and unturned.
struct ShapeSize {
    double width = 0, height = 0;  // never below 0
    int signX = 1, signY = 1;      // -1 on a mirrored axis
};

// One shape of a solid part. A new shape is a description and a few pure functions, not a class: see shapes of rect.cpp.
struct BeamShape {
    std::string effect = "rectangle";  // draws it
    double marginX = 4, marginY = 4;   // the drawn rectangle is so much larger than the part, for its outline
    bool mirrorsTexture = false;
    bool isRect = false, isCircle = false, isPolygon = false;
    bool canBePinned = true;
    bool isStatic = false;  // whatever its material says
    void (*limit)(ResizeAxis& axis) = nullptr;  // after the limits of the catalogue's row

    // Fixtures, each a copy of the material with a shape. They are at their final size; mirror them by the signs.
    using Fixtures = std::vector<platform::Fixture>;
    Fixtures (*fixtures)(const platform::Fixture& material, const ShapeSize& size) = nullptr;
    // Whether a point of the box lies on the shape. None: everywhere in the box.
    bool (*contains)(platform::Point p, const ShapeSize& size) = nullptr;
    // Parameters that the effect has beside size, tiling and outline.
    void (*setParameters)(platform::Effect& effect, const ShapeSize& drawn) = nullptr;
};

// A solid part: one body, drawn by a shape effect with the texture of its material.
class Beam : public Base {
public:
    explicit Beam(const BeamShape& shape) : shape(shape) {}
    void initialize(const PartRecord& info, const PartOptions& options) override;

    platform::Point getWH() const override { return nominal; }
    bool contains(double x, double y) const override;
    bool touchContains(double x, double y) const override;
    void updateEditView(double xFactor, double yFactor, double dx, double dy) override;
    void onSelected() override;
    void onDeselected() override;

    void start(IMachine& machine) override;
    void stop(bool noDetector = false) override;

    ShapeSize shapeSize() const;

protected:
    // Template for classes that are more than a shape. The defaults follow the description.
    virtual void onSetShaderEffect(const std::string& texture);
    virtual std::vector<platform::Fixture> onCreateFixtures(const platform::Fixture& material) const;
    virtual platform::Point calcViewWH();  // fits the surface to the part and answers its drawn size
    std::vector<platform::Fixture> onCreateDetectorFixtures() override;
    void setShaderParams(platform::Effect& effect) override;

    BeamShape shape;
    platform::Point nominal;  // size of the shape, before the part's scale
    platform::Fixture material;  // of the body, without a shape
};

}  // namespace app::parts
