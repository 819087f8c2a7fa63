#include "app/ui/scene_build/scripts/links/roller_chain.h"

#include "app/ui/scene_build/scripts/shapes/common.h"

namespace app::parts {

using platform::Point;

namespace {

const BeamShape band{.effect = "trapezoid"};
constexpr platform::Color grey{0.4f, 0.4f, 0.4f, 1};

}  // namespace

RollerChain::RollerChain() : Beam(band) {}

void RollerChain::initialize(const PartRecord& info, const PartOptions& options) {
    Beam::initialize(info, options);
    auto heightBetween = [this](const char* top, const char* bottom) {
        const GodotSprite *from = sprite(top), *to = sprite(bottom);
        return from && to ? std::abs(to->view->y() - from->view->y()) : nominal.y;
    };
    const double a = heightBetween("a", "b"), c = heightBetween("c", "d"), higher = std::max({a, c, 1.0});
    left = std::max(a / higher, 0.01);
    right = std::max(c / higher, 0.01);
    calcViewWH();
}

void RollerChain::onSetShaderEffect(const std::string& texture) {
    Beam::onSetShaderEffect(texture);
    surface->setFillColor(grey);
}

// A chain twice as large has rollers half as large.
void RollerChain::setShaderParams(platform::Effect& effect) {
    effect.set("rab", {left, right});
    if (!tiling || !(nominal.x > 0 && nominal.y > 0)) return;
    const Point size = surfaceSize(), scale{size.x / nominal.x, size.y / nominal.y};
    image::setShapeSize(effect, size, {size.x / tiling->wh.x * scale.x, size.y / tiling->wh.y * scale.y});
}

Points RollerChain::cornersAt(const ShapeSize& size) const {
    const double x = size.width / 2, y = size.height / 2;
    return {{-x, -y * left}, {x, -y * right}, {x, y * right}, {-x, y * left}};
}

Form RollerChain::onCreateFixtures(const ShapeSize& size) const { return {{cornersAt(size)}}; }

bool RollerChain::isOnShape(Point p, const ShapeSize& size) const {
    const Points at = cornersAt(size);
    return common::pointInTriangle(p, at[0], at[1], at[3]) || common::pointInTriangle(p, at[1], at[2], at[3]);
}

}  // namespace app::parts
