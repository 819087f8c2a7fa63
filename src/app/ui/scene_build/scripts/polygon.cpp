#include "app/ui/scene_build/scripts/polygon.h"

#include "app/lib/graphics/polygon_mesh.h"
#include "lib/graphics/poly.h"

namespace app::parts {

using platform::Bounds;
using platform::Color;
using platform::Point;

namespace {

const BeamShape cutOut{.marginX = 0, .marginY = 0, .isPolygon = true, .hasCentre = false};

constexpr std::size_t mostPoints = 4000;

// Around the middle of its box.
OutlineBody readOutline(const PartRecord& record) {
    const platform::Json* vertices = record.find("vertices");
    auto poly = vertices && vertices->size() <= 2 * mostPoints ? lib::Poly::fromJson(*vertices) : std::nullopt;
    if (!poly) throw std::runtime_error("it has no outline");
    const Bounds box = poly->getBounds();
    if (!(std::max(box.width(), box.height()) <= largestSize)) throw std::runtime_error("its outline is too large");
    return OutlineBody(poly->cloneAndTranslate(-box.centre().x, -box.centre().y).vertices());
}

}  // namespace

Polygon::Polygon() : Beam(cutOut) {}

void Polygon::initialize(const PartRecord& info, const PartOptions& given) {
    outline.emplace(readOutline(info));
    Beam::initialize(info, given);
    onDeselected();
}

// The surface and the line around it roll together.
void Polygon::createSurface() {
    auto group = platform::make<platform::Group>();
    group->name = bodySprite->view->name;  // connectors join what is named so
    bodySprite->view->parent()->insert(group);
    bodySprite->view->removeSelf();
    bodySprite->view = group;
    auto mesh = polygonMesh(outline->polygon);
    group->insert(mesh);
    surface = mesh.get();

    constexpr double margin = 16;
    const double width = mesh->width() + 2 * margin, height = mesh->height() + 2 * margin;
    auto picture = platform::capture(group, {.area = {-width / 2, -height / 2, width / 2, height / 2}});
    if (!picture) return;
    line = group->add<platform::Rect>(width, height).get();
    line->fill().setTexture(picture);
    if (platform::Effect* effect = line->fill().setEffect("outline")) {
        effect->set("x", 1.5);
        effect->set("y", 1.5);
    }
}

void Polygon::onSetShaderEffect(const std::string& texture) { tiling = image::repeatFill(surface, texture); }

void Polygon::setOutlineColor(const Color& color) {
    platform::Effect* effect = line ? line->fill().effect() : nullptr;
    if (!effect) return;
    const Color shown = color.a <= 0.01f ? Color{0, 0, 0, 0} : color;  // a clear one means none
    effect->set("color", {shown.r, shown.g, shown.b, shown.a});
}

void Polygon::createFracturedEffect(lib::TimerManager& timers, platform::DisplayObject* struck) {
    Beam::createFracturedEffect(timers, struck);
    if (line) line->setVisible(false);
}

void Polygon::stop(bool noDetector) {
    Beam::stop(noDetector);
    if (line) line->setVisible(true);
}

Form Polygon::onCreateFixtures(const ShapeSize& size) const {
    return outline->formAt(size.width / nominal.x, size.height / nominal.y);
}

bool Polygon::isOnShape(Point p, const ShapeSize& size) const {
    return outline->contains({p.x * nominal.x / size.width, p.y * nominal.y / size.height});
}

}  // namespace app::parts
