/*
 * Turns a saved list into a group of cut pieces and back again, the order of the children being
 * the order of the pieces. Questions about touch, corners and fixtures ask cutoffs() for the
 * pieces anew, so no second list has to be kept in step. Moves put the group's origin into the
 * middle of what it shows. Outline and shadow share one silhouette, a picture of all pieces drawn
 * together, which stays as it was drawn until clearSelectedOutline() drops it.
 */
#include "app/ui/scene_build/scripts/pictures/custom_group.h"

#include "app/ui/scene_build/records/pose_record.h"
#include "lib/graphics/display_ext.h"
#include "platform/drawing/texture.h"
#include "platform/input/touch.h"
#include "platform/program/log.h"

namespace app {

using platform::Json;
using platform::Point;
using platform::Ref;

namespace {

// Vertices come as a flat list of x and y, so 4000 corners are 8000 numbers.
constexpr std::size_t mostPieces = 1000, mostCorners = 4000;
constexpr double largestSide = 8192;
constexpr double margin = 8;  // around the silhouette

Ref<CutoffObject> pieceOf(const Json& record) {
    const Json& vertices = record.at("vertices");
    if (vertices.size() > 2 * mostCorners) throw std::runtime_error("too many corners");
    const auto outline = lib::Poly::fromJson(vertices);
    if (!outline) throw std::runtime_error("no outline");
    // Written as a negated <= so that a NaN reaching the comparison is refused as well.
    if (!(std::max(outline->getBounds().width(), outline->getBounds().height()) <= largestSide))
        throw std::runtime_error("too large");
    const std::optional<lib::Pose> place = poseFromRecord(record.at("transform"));
    if (!place) throw std::runtime_error("no place");
    auto piece = platform::make<CutoffObject>(*outline, record.value("texture", ""));
    // The constructor has put the piece in the middle of its outline, so the saved pose must come
    // after it.
    place->applyTo(*piece);
    return piece;
}

}  // namespace

// ---- Records ----

Json CustomGroup::toData() const {
    // The vertices are written as they were cut; whatever was moved, turned or scaled since is
    // only in the transform.
    Json list = Json::array();
    for (const CutoffObject* piece : cutoffs())
        list.push_back({{"vertices", piece->toData()["vertices"]},
                        {"texture", piece->materialName()},
                        {"transform", poseToRecord(lib::Pose::of(*piece))}});
    return list;
}

void CustomGroup::fromData(const Json& list) {
    if (!list.is_array()) return;
    // Of 1200 records the first 1000, the lowest pieces, are taken.
    for (std::size_t i = 0; i < std::min(list.size(), mostPieces); ++i) {
        try {
            // True keeps the coordinates of the record and skips the centering, which would
            // otherwise run after each piece.
            addCutoff(pieceOf(list[i]), true);
        } catch (const std::exception& error) {
            platform::logOnce(std::string("A piece of a skin was left out: ") + error.what());
        }
    }
}

// ---- Pieces ----

std::vector<CutoffObject*> CustomGroup::cutoffs() const {
    std::vector<CutoffObject*> pieces;
    // The silhouette is a child too, and the cast is what keeps it out of the list.
    for (int i = 0; i < numChildren(); ++i)
        if (auto* piece = dynamic_cast<CutoffObject*>(child(i))) pieces.push_back(piece);
    return pieces;
}

void CustomGroup::addCutoff(CutoffObject* piece, bool keepLocal) {
    // A piece that is already here has its coordinates in this group and needs no conversion.
    if (keepLocal || piece->parent() == this) insert(piece);
    else lib::changeParent(piece, this);
    if (!keepLocal) centering();
}

void CustomGroup::removeCutoff(CutoffObject* piece) { piece->clearSelf(); }

void CustomGroup::clearSelf() {
    clearSelectedOutline();
    // The vector is a copy, so taking children away does not upset the loop.
    const std::vector<CutoffObject*> pieces = cutoffs();
    for (auto piece = pieces.rbegin(); piece != pieces.rend(); ++piece) (*piece)->clearSelf();
    removeSelf();
}

bool CustomGroup::shapeContains(double x, double y) const {
    const std::vector<CutoffObject*> pieces = cutoffs();
    return std::any_of(pieces.begin(), pieces.end(),
                       [=](const CutoffObject* piece) { return piece->shapeContains(x, y); });
}

// Gives the centre of the box around the chosen corners, not their average: (0, 0), (10, 0) and
// (10, 40) give (5, 20).
Point CustomGroup::getShapeBoundaryPoint(const std::function<bool(Point corner)>& isThere) const {
    platform::Bounds found;
    for (const CutoffObject* piece : cutoffs())
        for (Point corner : piece->shapeVertices()) {
            const Point seen = piece->localToContent(corner - piece->initPos());
            if (isThere(seen)) found.add(seen);
        }
    return found.centre();
}

std::vector<platform::Fixture> CustomGroup::getFixturesInfo(const platform::Fixture& material) const {
    std::vector<platform::Fixture> all;
    for (const CutoffObject* piece : cutoffs())
        for (platform::Fixture& each : piece->fixturesIn(this, material)) all.push_back(std::move(each));
    return all;
}

void CustomGroup::setDraggable(const void* key,
                               const std::function<bool(CutoffObject*, platform::TouchEvent&)>& touch) {
    for (CutoffObject* piece : cutoffs()) {
        // The old listener goes first, so a second call with the same key replaces it, and an
        // empty function just removes it.
        piece->unlisten<platform::TouchEvent>(key);
        if (touch)
            piece->listen<platform::TouchEvent>(
                key, [=](platform::TouchEvent& event) { return touch(piece, event); });
    }
}

// ---- Moves ----

Point CustomGroup::middleInParent() const {
    const Point seen = contentBounds().centre();
    return parent() ? parent()->contentToLocal(seen) : seen;
}

void CustomGroup::translate(double dx, double dy) {
    // With nothing to show there is no middle, so the origin itself is shifted.
    if (contentBounds().isEmpty) return setPosition(x() + dx, y() + dy);
    // Taken before the centering. If the middle is at (120, 80), a move by (5, 0) puts the origin
    // at (125, 80), wherever it was before.
    const Point middle = middleInParent();
    lib::centeringDisplayGroup(this);
    setPosition(middle + Point{dx, dy});
}

void CustomGroup::translateTo(double toX, double toY) {
    lib::centeringDisplayGroup(this);
    setPosition(toX, toY);
}

// ---- The silhouette ----

void CustomGroup::createSilhouette() {
    const platform::Bounds box = contentBounds();
    const lib::Scale scale = lib::absGetWorldScale(this);
    // An existing silhouette is kept, and a group that is empty or scaled to nothing gets none.
    if (silhouette || box.isEmpty || !(scale.x > 0 && scale.y > 0)) return;
    const double across = width() + 2 * margin, down = height() + 2 * margin;
    // Half as many pixels as units: a group 184 wide is 200 with its margins and takes 100 pixels,
    // and at least one.
    silhouetteTexture = platform::Canvas::create(across, down, std::max(static_cast<int>(across / 2), 1),
                                                 std::max(static_cast<int>(down / 2), 1));
    if (!silhouetteTexture) return;
    const Point middle = contentToLocal(box.centre());
    for (const CutoffObject* piece : cutoffs()) {
        Ref<platform::Mesh> mesh = piece->cloneMeshWithoutUV();
        lib::Pose::of(*piece).applyTo(*mesh);
        // The pose gave the mesh a position too; it is replaced by one counted from the middle, so
        // this has to follow applyTo().
        mesh->setPosition(piece->position() - middle);
        silhouetteTexture->draw(mesh);
    }
    silhouetteTexture->refresh();
    silhouette = platform::make<platform::Rect>(across, down);
    silhouette->fill().setTexture(silhouetteTexture);
    silhouette->setPosition(middle);
    // Index 0 is below all pieces.
    insert(0, silhouette);
}

void CustomGroup::setOutlineVisible(bool value) {
    createSilhouette();
    if (!silhouette) return;
    // Set on each call, because the shadow may have left its own effect on the shared silhouette.
    silhouette->fill().setEffect("outline");
    silhouette->setVisible(value);
}

void CustomGroup::setDropShadowVisible(bool value) {
    createSilhouette();
    if (!silhouette) return;
    const lib::Scale scale = lib::absGetWorldScale(silhouette);
    if (platform::Effect* blur = silhouette->fill().setEffect("fast_blur")) {
        // Divided by the world scale: at a scale of 0.5 the offset is 2.
        blur->set("widthOffset", 1 / scale.x);
        blur->set("heightOffset", 1 / scale.y);
    }
    silhouette->setVisible(value);
}

void CustomGroup::clearSelectedOutline() {
    if (silhouette) silhouette->removeSelf();
    silhouette = nullptr;
    silhouetteTexture = nullptr;
}

void CustomGroup::onSystemResume() {
    if (silhouetteTexture) silhouetteTexture->redraw();
}

}  // namespace app
