/*
 * Builds one piece of a skin from its outline: a mesh filled with paper, a shadow below it if
 * wanted, and an unseen rectangle that widens the touch area of small or ragged pieces. The
 * corners are kept as they were cut, and subtracting startPosition brings them into the piece's
 * own coordinates. Most looks are made by showing and hiding children. The dashed line is no
 * child: it starts on the stage, is aligned with the piece on each request, and has to be cleared
 * separately.
 */
#include "app/ui/scene_build/scripts/pictures/cutoff_object.h"

#include "app/lib/graphics/canvas_utility.h"
#include "app/lib/graphics/polygon_mesh.h"
#include "app/lib/image.h"
#include "lib/graphics/display_ext.h"
#include "lib/ui/component/pinch_zoom_rotate2.h"

namespace app {

using platform::Mesh;
using platform::Point;
using platform::Ref;

namespace {

constexpr char defaultTexture[] = "assets/images/textures/texture_default.jpg";
constexpr double shadowPixels = 0.5;  // a unit
constexpr double fingerWidth = 140, touchMargin = 80;

// Made on the first call and shared by all pieces from then on.
const BaseBrush& outlineBrush() {
    static const BaseBrush brush = [] {
        BaseBrush made;
        made.loadPreset(brushPreset("default"));
        made.setSize(6);
        made.setColor("#ffffffff");
        return made;
    }();
    return brush;
}

std::vector<Point> moved(std::vector<Point> points, Point by) {
    for (Point& p : points) p = p + by;
    return points;
}

}  // namespace

CutoffObject::CutoffObject(const lib::Poly& outline, const std::string& texturePath, Options options)
    : paper(texturePath), vertices(outline.vertices()), surface(polygonMesh(outline.polygon())) {
    const Point middle = outline.getBounds().centre();
    setPosition(middle);
    // Stays fixed when the piece moves, because the stored vertices are counted from it.
    startPosition = middle;
    if (!options.noShadow) {
        shadow = Shadow::createByObject(polygonMesh(outline.polygon()), shadowPixels);
        // Inserted before the paper, so that it lies underneath.
        insert(shadow);
    }
    insert(surface);
    setMaterial(surface, paper);
    if (!options.noCanvas)
        shape.emplace(moved(outline.getPolygonVertices(), Point{} - middle), this);
    addTouchShape(outline.polygon().area(), !options.noCanvas);
}

void CutoffObject::setMaterial(platform::Shape* object, const std::string& path) {
    image::repeatFill(object, image::getImageInfo(path) ? path : defaultTexture);
}

// A narrow piece is as wide as a finger. One that fills little of its box reaches beyond its edge.
void CutoffObject::addTouchShape(double area, bool isTouchable) {
    const double width = surface->width(), height = surface->height();
    const bool isNarrow = width < fingerWidth || height < fingerWidth;
    // A triangle in a box of 200 by 200 has an area of 20000, less than 36000, and counts as
    // sparse.
    const bool isSparse = area < 0.9 * width * height;
    if (!isNarrow && !isSparse) return;
    // A strip of 60 by 300 gets a rectangle of 140 by 300.
    touchRect = add<platform::Rect>(std::max(width, fingerWidth), std::max(height, fingerWidth));
    touchRect->setAlpha(0);
    // The rectangle still serves getContentBounds(). Leaving here also matters because an
    // untouchable piece has no shape to read below.
    if (!isTouchable) return touchRect->setVisible(false);
    touchRect->setHitTestable(true);
    if (isNarrow)
        touchArea = lib::ExtraTouchArea{{lib::Poly::createByWH(touchRect->width(), touchRect->height(), this)}};
    else
        touchArea = lib::createExtraTouchArea(*shape, this, touchMargin);
}

void CutoffObject::clearSelf() {
    // The line hangs in another group and would stay behind if only the piece were removed.
    clearOutline();
    removeSelf();
}

platform::Json CutoffObject::toData() const {
    platform::Json flat = platform::Json::array();
    for (Point p : vertices) flat.insert(flat.end(), {p.x, p.y});
    return {{"material", paper}, {"vertices", flat}};
}

bool CutoffObject::shapeContains(double x, double y) const {
    // Where a wider touch area was made it replaces the exact outline in this test.
    return touchArea ? touchArea->contains(x, y) : polygonContains(x, y);
}

bool CutoffObject::polygonContains(double x, double y) const { return shape && shape->contains(x, y); }

platform::Bounds CutoffObject::getContentBounds() const {
    // With a touch rectangle these bounds can be larger than the paper.
    return touchRect ? touchRect->contentBounds() : surface->contentBounds();
}

void CutoffObject::changeMaterial(const std::string& texturePath) {
    if (texturePath == paper) return;
    paper = texturePath;
    setMaterial(surface, paper);
}

// ---- The dashed line ----

Ref<Mesh> CutoffObject::createOutline() {
    if (!outline && shape) {
        outline = canvas_utility::createDottedMesh(shape->getPolygonVertices(), 2, outlineBrush());
        // Hidden at first; the caller shows it and may move it to another group.
        platform::stage()->insert(outline);
        outline->setVisible(false);
    }
    if (!outline) return outline;
    const Point middle = localToContent({});
    // Goes by way of the screen, because the line's parent need not be the piece's.
    outline->setPosition(outline->parent() ? outline->parent()->contentToLocal(middle) : middle);
    outline->setRotation(rotation());
    outline->setScale(xScale(), yScale());
    return outline;
}

void CutoffObject::clearOutline() {
    if (outline) outline->removeSelf();
    outline = nullptr;
}

// ---- Looks ----

void CutoffObject::setAlpha(double alpha) {
    for (int i = 0; i < numChildren(); ++i) child(i)->setVisible(alpha >= 1);
    // Undoes the loop for the paper, which is seen at any alpha.
    surface->setVisible(true);
    surface->setAlpha(alpha);
}

// Call it in turn with showAllWhenNotCovered(): the state of the line is noted here and put back
// there, and a second call in a row would note the line as shown.
void CutoffObject::showContourWhenCovered() {
    for (int i = 0; i < numChildren(); ++i) child(i)->setVisible(false);
    if (shadow) {
        shadow->setVisible(true);
        shadow->setAlpha(0.65);
        shadow->bottomRight()->setVisible(false);
    }
    if (outline && outline->parent()) {
        outlineWasShown = outline->isVisible();
        outline->setVisible(true);
        outline->setAlpha(0.4);
    }
    lib::Component::disable<lib::PinchZoomRotate2>(this);
}

void CutoffObject::showAllWhenNotCovered() {
    for (int i = 0; i < numChildren(); ++i) child(i)->setVisible(true);
    if (shadow) {
        shadow->bottomRight()->setVisible(true);
        shadow->setAlpha(1);
    }
    if (outline && outline->parent()) {
        outline->setVisible(outlineWasShown);
        outline->setAlpha(1);
    }
    lib::Component::enable<lib::PinchZoomRotate2>(this);
}

void CutoffObject::shadowExpand() {
    if (shadow) shadow->expand({2, 0.6});
}

void CutoffObject::shadowReset() {
    if (shadow) shadow->expand({});
}

void CutoffObject::showSelectedOutline() {
    if (!highlight) {
        constexpr double wider = 8;
        const double width = surface->width(), height = surface->height();
        // The smaller factor keeps the rim within the limit: 200 by 100 gives 1.04 and 1.08, so
        // 1.04 is used, a rim of 4 at the sides and 2 above and below.
        const double scale = std::min((width + wider) / width, (height + wider) / height);
        highlight = cloneMeshWithoutUV();
        highlight->setScale(scale, scale);
        // Taking the paper's index puts it directly below the paper and above the shadow.
        insert(indexOf(surface), highlight);
    }
    highlight->setVisible(true);
}

void CutoffObject::hideSelectedOutline() {
    if (highlight) highlight->setVisible(false);
}

// ---- Copies ----

Ref<Mesh> CutoffObject::cloneMesh() const { return platform::make<Mesh>(surface->vertices(), surface->indices()); }

// Scales the corners themselves, so the new mesh keeps its own scale free for the caller.
Ref<Mesh> CutoffObject::cloneMeshToRePaintShadow(double xScale, double yScale) const {
    std::vector<Mesh::Vertex> corners = surface->vertices();
    for (Mesh::Vertex& each : corners) {
        each.x *= static_cast<float>(xScale);
        each.y *= static_cast<float>(yScale);
    }
    return platform::make<Mesh>(std::move(corners), surface->indices());
}

std::vector<platform::Fixture> CutoffObject::fixturesIn(const platform::Group* group,
                                                        const platform::Fixture& material) const {
    std::vector<platform::Fixture> fixtures;
    const std::vector<Point> corners = lib::Polygon(vertices).triangulateToIndices().vertices;
    // Three corners in a row make a triangle, so six corners give two fixtures.
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
        // Each fixture starts as a copy of the material, whose own polygon must be empty because
        // the corners are appended to it.
        std::vector<Point>& triangle = fixtures.emplace_back(material).polygon;
        for (std::size_t k = i; k < i + 3; ++k)
            triangle.push_back(group->contentToLocal(localToContent(corners[k] - startPosition)));
    }
    return fixtures;
}

}  // namespace app
