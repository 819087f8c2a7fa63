#include "app/ui/scene_build/scripts/shapes/base_ring_beam.h"

namespace app::parts::shapes {

BeamShape baseRingBeam(const char* effect, ShapeSize least, std::function<Form(const ShapeSize&)> form,
                       std::function<bool(platform::Point, const ShapeSize&)> contains) {
    return {.effect = effect,
            .isOnGrid = true,
            .hasCentre = false,
            .least = least,
            .form = std::move(form),
            .contains = std::move(contains)};
}

bool isInRing(platform::Point p, platform::Point middle, double inner, double outer) {
    return geometry::isBetween(std::hypot(p.x - middle.x, p.y - middle.y), inner, outer);
}

}  // namespace app::parts::shapes
