/*
 * Makes the picture of a skin from the list in its record. The pieces go into a CustomGroup, their
 * common size is measured once, and a SkinPicture answers for both. A missing list throws, and so
 * does one that yields no piece.
 */
#include "app/ui/scene_build/scripts/pictures/poly_skin.h"

#include <stdexcept>

#include "app/ui/scene_build/scripts/pictures/custom_group.h"

namespace app::parts {

using platform::Point;
using platform::Ref;

namespace {

class CutPicture : public SkinPicture {
public:
    CutPicture(GodotSprite& view, const Ref<CustomGroup>& pieces, Point size)
        : SkinPicture(view, pieces), pieces(*pieces), whole(size) {}
    Point size() const override { return whole; }
    bool contains(double x, double y) const override { return pieces.shapeContains(x, y); }

private:
    // Just a reference, so the group has to outlive this picture; the Ref is handed to the base
    // class.
    const CustomGroup& pieces;
    const Point whole;
};

// Without shadows and margins.
Point sizeOf(const CustomGroup& pieces) {
    platform::Bounds seen;
    for (const CutoffObject* piece : pieces.cutoffs()) {
        const platform::Matrix place = piece->localMatrix();
        // Measured in the group's coordinates: an unturned piece cut 100 wide and scaled by 2
        // counts as 200.
        for (Point corner : piece->shapeVertices()) seen.add(place.apply(corner - piece->initPos()));
    }
    if (seen.isEmpty) throw std::runtime_error("its picture is empty");
    return {seen.width(), seen.height()};
}

}  // namespace

std::unique_ptr<SkinPicture> PolySkin::createPicture(GodotSprite& view) {
    const platform::Json* list = initializeInfo.find("skinData");
    if (!list) throw std::runtime_error("it has no picture");
    auto pieces = platform::make<CustomGroup>();
    pieces->fromData(*list);
    return std::make_unique<CutPicture>(view, pieces, sizeOf(*pieces));
}

// The cast is unchecked, so body must be the group made in createPicture().
void PolySkin::onSystemResume() { static_cast<CustomGroup*>(body)->onSystemResume(); }

}  // namespace app::parts
