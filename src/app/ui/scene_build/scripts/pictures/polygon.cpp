#include "app/ui/scene_build/scripts/pictures/polygon.h"

#include "app/lib/graphics/polygon_mesh.h"
#include "lib/graphics/poly.h"
#include "platform/drawing/painter.h"

namespace app::parts {

using platform::Bounds;
using platform::Color;
using platform::Point;

namespace {

const BeamShape cutOut{.marginX = 0, .marginY = 0, .resizing = Resizing::even, .hasCentre = false};

constexpr std::size_t mostPoints = 4000;
constexpr double largestPiece = 32768;  // cut while the whole bench was seen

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

// As wide on the screen as the outlines of all parts: the view above tells its zoom.
class Polygon::Edge : public platform::Shape {
public:
    void setPoints(Points through) {
        points = std::move(through);
        boundsChanged();
    }
    void paint(platform::Painter& painter) override {
        double zoom = 0;
        for (const platform::Group* each = parent(); each && zoom <= 0; each = each->parent()) zoom = each->viewZoom();
        painter.line(points, outlineWidth / (zoom > 0 ? zoom : 1), strokeColor, fill().blend);
    }

private:
    static constexpr double outlineWidth = 3;
    Bounds measure() const override {
        Bounds box;
        for (Point p : points) box.add(p);
        return box;
    }
    Points points;
};

Polygon::Polygon() : Beam(cutOut) {}

void Polygon::initialize(const PartRecord& info, const PartOptions& given) {
    outline.emplace(readOutline(info));
    Beam::initialize(info, given);
    onDeselected();
}

void Polygon::fromData(const PartRecord& record) {
    if (!record.transform) return;
    PartRecord bounded = record;
    auto bound = [](double& scale, double size) {
        scale = std::copysign(std::clamp(std::abs(scale), 1 / size, largestPiece / size), scale);
    };
    bound(bounded.transform->xScale, nominal.x);
    bound(bounded.transform->yScale, nominal.y);
    Base::fromData(bounded);
}

// The surface and the line around it roll together.
void Polygon::createSurface() {
    auto group = platform::make<platform::Group>();
    bodySprite->view->parent()->insert(group);
    bodySprite->view->removeSelf();
    bodySprite->view = group;
    auto mesh = polygonMesh(outline->polygon);
    group->insert(mesh);
    surface = mesh.get();

    line = group->add<Edge>().get();
}

// However the part is stretched, the line is as wide everywhere: it lies in units of the machine.
void Polygon::updateView() {
    Beam::updateView();
    const Point size = surfaceSize(), stretch{size.x / surface->width(), size.y / surface->height()};
    const Points& corners = outline->polygon.vertices();
    const Point start = (corners.front() + corners.back()) * 0.5;  // where no corner shows its ends
    Points way{start};
    way.insert(way.end(), corners.begin(), corners.end());
    way.push_back(start);
    for (Point& p : way) p = {p.x * stretch.x, p.y * stretch.y};
    line->setPoints(std::move(way));
    line->setScale(1 / stretch.x, 1 / stretch.y);
}

void Polygon::onSetShaderEffect(const std::string& texture) { tiling = image::repeatFill(surface, texture); }

void Polygon::setOutlineColor(const Color& color) {
    constexpr Color seam{0.043f, 0.165f, 0.4f, 0.3f};  // as other shapes have it
    if (line) line->strokeColor = color.a > 0.01f ? color : seam;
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
