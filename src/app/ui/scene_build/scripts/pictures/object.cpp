/*
 * Makes a part from a picture, with a disc, a box or the outline of what is seen as its body. The
 * kind is settled before Beam::initialize() runs, and fixtures and touch tests follow it. The
 * outline is kept at nominal size and scaled for each question.
 */
#include "app/ui/scene_build/scripts/pictures/object.h"

#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "lib/graphics/poly.h"

namespace app::parts {

using platform::Point;

namespace {

const BeamShape picture{.marginX = 0, .marginY = 0, .resizing = Resizing::even, .hasCentre = false};
const BeamShape disc{.marginX = 0, .marginY = 0, .resizing = Resizing::even};

}  // namespace

Object::Object() : Beam(picture) {}

void Object::initialize(const PartRecord& info, const PartOptions& given) {
    const std::string type = info.params.text("fixtureType");
    // Any other text means a polygon.
    fixtureType = type == "circle" ? FixtureType::circle : type == "rect" ? FixtureType::rect : FixtureType::polygon;
    if (fixtureType == FixtureType::circle) shape = &disc;
    Beam::initialize(info, given);
    resizeAxis.limitWidth = nominal.x / 10;
    // A nominal width of 100 allows 10 to 104.
    resizeAxis.limitMaxWidth = nominal.x + 4;
    if (center()) center()->setAlpha(0);  // connectors find it all the same
}

void Object::createSurface() {
    const std::string file = params().texture();
    platform::Ref<platform::Rect> shown = image::newImageRect(file);
    // The new picture goes in first, because its parent is found through the old view.
    bodySprite->view->parent()->insert(shown);
    bodySprite->view->removeSelf();
    bodySprite->view = shown;
    surface = shown.get();
    if (fixtureType == FixtureType::polygon) touchShape.emplace(lib::Poly::createByImage(file, 8, nullptr).vertices());
}

Form Object::onCreateFixtures(const ShapeSize& size) const {
    // A width of 50 gives a radius of 24, one less than isOnShape() accepts.
    if (fixtureType == FixtureType::circle) return {.radius = size.width / 2 - 1};
    if (touchShape) return touchShape->formAt(size.width / nominal.x, size.height / nominal.y);
    return {{geometry::inset(size, 0)}};
}

bool Object::isOnShape(Point p, const ShapeSize& size) const {
    if (fixtureType == FixtureType::circle) return std::hypot(p.x, p.y) <= size.width / 2 + 1e-6;
    // The point is scaled back to nominal size: at double width, 30 is tested as 15.
    return !touchShape || touchShape->contains({p.x * nominal.x / size.width, p.y * nominal.y / size.height});
}

}  // namespace app::parts
