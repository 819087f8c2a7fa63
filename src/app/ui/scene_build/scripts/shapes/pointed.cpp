/*
 * Builds the parts with a sloping, roofed or spiked top from functions that turn a size into
 * convex pieces. Such a function returns the corners as drawn, a margin larger than the part;
 * pointed() wraps it so that the body gets those corners drawn in towards the middle, while the
 * point test uses them unchanged. Slope and roof therefore need to be right in one place only for
 * both, but the effect gets its own parameters, which must be kept in line with the pieces by
 * hand.
 */
#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

// Corners are those of the drawn surface. It is so much larger than the part, on every side, and the body a little
// less.
constexpr double margin = 2, bodyInset = margin + 0.5;

struct Corners {
    double x, y;  // half the drawn size
    explicit Corners(const ShapeSize& size) : x(size.width / 2 + margin), y(size.height / 2 + margin) {}
};

// Its top falls by `slope` of its width, but its lower side keeps half the height and 16 units.
std::vector<Points> sloping(const ShapeSize& size, double slope) {
    const Corners at(size);
    // At 100 by 200 with slope 0.4, low is 200 - 80 - 8 = 112 and the drop 102 * 88 / 200 = 44.88,
    // about slope times width plus 4. The clamp turns the negative drop of a part lower than 32
    // into a level top.
    const double low = std::max(size.height - 2 * slope * size.width - 8, 32.0);
    const double drop = std::clamp(at.y * (size.height - low) / size.height, 0.0, 2 * at.y);
    return {{{-at.x, at.y}, {-at.x, -at.y}, {at.x, drop - at.y}, {at.x, at.y}}};
}

std::vector<Points> house(const ShapeSize& size) {
    const Corners at(size);
    // The roof is three quarters as high as the part is wide, unless the part is too low for that.
    // At 100 by 200 the limits are 70 and 78, so roof is 74 and the eaves lie at -28.
    const double roof = std::clamp(std::min(at.y - 32, 0.75 * 2 * at.x) + 4, 0.0, 2 * at.y), eaves = roof - at.y;
    return {{{-at.x, at.y}, {-at.x, eaves}, {0, -at.y}, {at.x, eaves}, {at.x, at.y}}};
}

constexpr double widthOfSpike = 0.3, plate = 36;

std::vector<Points> plateAndSpike(const ShapeSize& size) {
    const Corners at(size);
    // The plate is scaled with the drawn height: at height 124 it takes 128 * 31 / 124 = 32 units,
    // from 32 to 64. The spike runs through it to the lower edge, so the two pieces overlap.
    const double top = at.y - std::min(2 * at.y * (plate - 5) / size.height, 2 * at.y), half = at.x * widthOfSpike;
    return {box(-at.x, top, at.x, at.y), {{0, -at.y}, {-half, at.y}, {half, at.y}}};
}

// Stops at 0, so that a corner on an axis stays there and a narrow piece can't turn inside out. At
// width 100 a corner at 52 moves to 49.5, half a unit within the part.
double towardsMiddle(double value) { return value - std::copysign(std::min(bodyInset, std::abs(value)), value); }

// shaderParamPoint: direction or width, and slope or height, of what its top ends in.
BeamShape pointed(const char* effect, Point shaderParamPoint,
                  std::function<std::vector<Points>(const ShapeSize&)> pieces) {
    BeamShape shape{.effect = effect, .isRect = true, .least = {10, 60}, .reach = margin};
    shape.form = [pieces](const ShapeSize& size) {
        Form form{pieces(size)};
        for (Points& piece : form.solids)
            for (Point& p : piece) p = {towardsMiddle(p.x), towardsMiddle(p.y)};
        return form;
    };
    shape.contains = [pieces](Point p, const ShapeSize& size) {
        // Splits a piece into triangles that share its first corner, which covers it exactly only
        // if it is convex. The five corners of a house give three triangles.
        for (const Points& piece : pieces(size))
            for (std::size_t i = 1; i + 1 < piece.size(); ++i)
                if (common::pointInTriangle(p, piece[0], piece[i], piece[i + 1])) return true;
        return false;
    };
    shape.updateSpecialShaderParams = [=](platform::Effect& drawn, const ShapeSize&) {
        drawn.set("point", {shaderParamPoint.x, shaderParamPoint.y});
    };
    return shape;
}

// Side 1 keeps the high edge on the left, and -1 mirrors it to the right. Mirroring the pieces
// here serves body and point test alike.
BeamShape slopingTo(int side, double slope) {
    return pointed("pointed_shape", {static_cast<double>(side), slope}, [=](const ShapeSize& size) {
        std::vector<Points> pieces = sloping(size, slope);
        for (Points& piece : pieces) piece = mirrored(piece, side, 1);
        return pieces;
    });
}

BeamShape spiked() {
    BeamShape shape = pointed("pointed_shape_middle2", {widthOfSpike, plate}, plateAndSpike);
    shape.least = {64, 64};
    // Half the plate's thickness above the drawn lower edge, so the centre sits in the plate and
    // not in the middle of the box: at height 124 it is 62 + 2 - 18 = 46.
    shape.centre = [](const ShapeSize& size) { return Point{0, size.height / 2 + margin - plate / 2}; };
    return shape;
}

}  // namespace

const BeamShape pointedShapeLeft = slopingTo(1, 0.75);
const BeamShape pointedShapeLeft2 = slopingTo(1, 0.4);
const BeamShape pointedShapeRight = slopingTo(-1, 0.75);
const BeamShape pointedShapeMiddle = pointed("pointed_shape_middle", {1, 0.75}, house);
const BeamShape pointedShapeMiddle2 = spiked();

}  // namespace app::parts::shapes
