#include "app/ui/scene_build/scripts/beam.h"

#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/scripts/level_objects.h"
#include "lib/polygon/pairkit.h"

namespace app::parts {

using platform::Fixture;
using platform::Point;

namespace {

// The surface of a marble lies in the group that rolls.
platform::DisplayObject* topOf(platform::DisplayObject* body) {
    auto* group = dynamic_cast<platform::Group*>(body);
    return group ? group->child(group->numChildren() - 1) : body;
}

Fixture mirrored(Fixture fixture, int signX, int signY) {
    auto mirror = [=](Point& p) { p = {p.x * signX, p.y * signY}; };
    std::for_each(fixture.polygon.begin(), fixture.polygon.end(), mirror);
    std::for_each(fixture.chain.begin(), fixture.chain.end(), mirror);
    mirror(fixture.centre);
    if (fixture.box) {
        fixture.box->x *= signX;
        fixture.box->y *= signY;
        fixture.box->angle *= signX * signY;
    }
    return fixture;
}

}  // namespace

void Beam::initialize(const PartRecord& info, const PartOptions& given) {
    Base::initialize(info, given);
    bodySprite = sprite("body");
    surface = &need<platform::Shape>(topOf(&need<platform::DisplayObject>(bodySprite, "body")), "surface");
    body = bodySprite->view;
    nominal = {surface->width() * std::abs(surface->xScale()), surface->height() * std::abs(surface->yScale())};
    if (!(nominal.x > 0 && nominal.y > 0)) throw std::runtime_error("its body has no size");
    if (shape.isStatic && bodySprite->physicProperties) bodySprite->physicProperties->type = platform::BodyType::fixed;

    isBeam = canRotate = true;
    isRect = shape.isRect;
    isCircle = shape.isCircle;
    isPolygon = shape.isPolygon;
    params().readResizeAxis(resizeAxis);
    if (shape.limit) shape.limit(resizeAxis);

    const platform::Color colorOfFile = surface->fill().color;
    onSetShaderEffect(params().textureOrDefault());
    onSetBodyColor(colorOfFile);
    if (!options.noCentre && !params().noCentre() && shape.canBePinned) createCenter();
    updateEditView(1, 1, 0, 0);
}

void Beam::onSetShaderEffect(const std::string& texture) {
    tiling = image::repeatFillShape(surface, shape.effect, texture);
    if (platform::Effect* effect = surface->fill().effect()) setShaderParams(*effect);
}

void Beam::setShaderParams(platform::Effect& effect) {
    Point drawn = surfaceSize();
    if (shape.setParameters) shape.setParameters(effect, {drawn.x, drawn.y});
}

ShapeSize Beam::shapeSize() const {
    Point size = getContentWH();
    return {size.x, size.y};
}

// Stretches the surface over the part and its margin. During a run it carries the part's whole scale by itself.
void Beam::fitSurface() {
    if (!isRunning()) {
        const ShapeSize size = shapeSize();
        surface->setScale((size.width + shape.marginX) / (surface->width() * std::abs(xScale())),
                          (size.height + shape.marginY) / (surface->height() * std::abs(yScale())));
    }
    Base::fitSurface();
}

bool Beam::touchContains(double x, double y) const {
    const Point p = contentToLocal({x, y});
    if (std::abs(p.x) > nominal.x / 2 || std::abs(p.y) > nominal.y / 2) return false;
    return !shape.contains || shape.contains({p.x * std::abs(xScale()), p.y * std::abs(yScale())}, shapeSize());
}

void Beam::onSelected() { setOutlineColor(platform::Color::fromHex(config::selectColor)); }

void Beam::onDeselected() { setOutlineColor(params().outlineColor().value_or(platform::Color{0.2f, 0.2f, 0.2f, 1})); }

std::vector<Fixture> Beam::onCreateFixtures(const Fixture& material) const {
    const ShapeSize size = shapeSize();
    if (shape.fixtures) return shape.fixtures(material, size);
    Fixture box = material;
    box.box = {0, 0, size.width / 2 - fixtureOffset, size.height / 2 - fixtureOffset};
    return {box};
}

std::vector<Fixture> Beam::fixturesNow() const {
    const auto& properties = bodySprite->physicProperties;
    std::vector<Fixture> fixtures = onCreateFixtures(properties ? properties->material() : Fixture());
    for (Fixture& each : fixtures) each = mirrored(std::move(each), xScale() < 0 ? -1 : 1, yScale() < 0 ? -1 : 1);
    return fixtures;
}

// Walls have no inside that something could overlap.
std::vector<Fixture> Beam::onCreateDetectorFixtures() {
    std::vector<Fixture> fixtures = fixturesNow();
    std::erase_if(fixtures, [](const Fixture& each) { return !each.chain.empty(); });
    return fixtures;
}

void Beam::start(IMachine& machine) {
    bodySprite->fixtures = fixturesNow();
    Base::start(machine);
}

}  // namespace app::parts
