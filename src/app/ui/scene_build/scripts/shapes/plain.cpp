/*
 * Describes the parts made of straight-edged pieces, from the plain rectangle to the letters, as
 * constant BeamShape values. Where a shape brings its own form, that function builds convex solids
 * from the current size, and overlapping solids stand in for outlines with inward corners. The
 * contains functions test a point measured from the part's middle, and the shader functions hand
 * the effect its thickness. These work out their geometry separately, so they agree only as long
 * as they use the same constants.
 */
#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

// Body, point test and shader parameter all read these two, so changing a value here keeps them in
// step, while a literal in one of those places would not.
constexpr double barOfCross = 32, crossW = 48;  // bars and the limbs of letters are as thick at any size
constexpr double stemOfAlternator = 16;
constexpr double extractH = 0.15;  // how far that reaches below the middle, in half heights

auto setCross(double thickness) {
    return [=](platform::Effect& effect, const ShapeSize&) { effect.set("cross", {thickness, 0}); };
}

// ---- Letters: limbs along the edges of the part or through its middle ----

enum class Limb { left, right, upright, bottom };

// Gives one limb as a box, moved inwards by `by` on each side. The min and max stop a limb at the
// opposite edge of a small part: at width 40 the left limb would end at -20 + 48 = 28, but is cut
// at 20.
Points limbOf(Limb which, const ShapeSize& size, double by) {
    const double x = size.width / 2, y = size.height / 2;
    Points edges;
    switch (which) {
        case Limb::left: edges = {{-x, -y}, {std::min(-x + crossW, x), y}}; break;
        case Limb::right: edges = {{std::max(x - crossW, -x), -y}, {x, y}}; break;
        case Limb::upright: edges = {{std::max(-crossW / 2, -x), -y}, {std::min(crossW / 2, x), y}}; break;
        case Limb::bottom: edges = {{-x, std::max(y - crossW, -y)}, {x, y}}; break;
    }
    return box(edges[0].x + by, edges[0].y + by, edges[1].x - by, edges[1].y - by);
}

// Limbs may overlap, as at the corner of an L, so they stay separate solids and need no common
// outline. The list is captured by value because the stored functions are called long after this
// one has returned.
BeamShape special(const char* effect, std::vector<Limb> limbs) {
    BeamShape letter{.effect = effect, .hasCentre = false, .isRowLimiting = false};
    letter.updateSpecialShaderParams = setCross(crossW);
    letter.form = [limbs](const ShapeSize& size) {
        Form form;
        for (Limb each : limbs) form.solids.push_back(limbOf(each, size, fixtureOffset));
        return form;
    };
    // Tests the full limbs, without the offset of the body, so the thin rim between body and edge
    // counts too. It relies on corners 0 and 2 of a box being the upper left and the lower right
    // one.
    letter.contains = [limbs](Point p, const ShapeSize& size) {
        return std::any_of(limbs.begin(), limbs.end(), [&](Limb each) {
            const Points corners = limbOf(each, size, 0);
            return isBetween(p.x, corners[0].x, corners[2].x) && isBetween(p.y, corners[0].y, corners[2].y);
        });
    };
    return letter;
}

// ---- The others ----

Form diamond(const ShapeSize& size) {
    const double x = size.width / 2 - fixtureOffset, y = size.height / 2 - fixtureOffset;
    return {{{{-x, 0}, {0, -y}, {x, 0}, {0, y}}}};
}

Form crossedBars(const ShapeSize& size) {
    const double x = size.width / 2 - fixtureOffset, y = size.height / 2 - fixtureOffset, half = barOfCross / 2;
    return {{box(-x, -half, x, half), box(-half, -y, half, y)}};
}

// A wedge on the ground, and a stem that comes down onto its point and a little further.
Form wedgeAndStem(const ShapeSize& size) {
    // The stem ends below the wedge's point at 0, 0, so that the two solids overlap: at height 200
    // it reaches from -100 down to 15.
    const double x = size.width / 2, y = size.height / 2, half = stemOfAlternator / 2;
    return {{{{-x, y}, {0, 0}, {x, y}}, box(-half, -y, half, extractH * y)}};
}

}  // namespace

const BeamShape rect{.effect = "rectangle", .isRect = true};

// On an edge the two shares add up to one half: at 100 by 60 the point 25, 15 gives 0.25 + 0.25.
// The small tolerance keeps such points in despite rounding.
const BeamShape rhombus{.effect = "rhombus",
                        .isRect = true,
                        .least = {60, 60},
                        .form = diamond,
                        .contains = [](Point p, const ShapeSize& size) {
                            return std::abs(p.x) / size.width + std::abs(p.y) / size.height <= 0.5 + 1e-9;
                        }};

const BeamShape cross{.effect = "cross",
                      .texture = ground,
                      .form = crossedBars,
                      .contains = [](Point p, const ShapeSize&) {
                          // The smaller distance decides: 100, 10 is on the lying bar since 10 <=
                          // 16, while 20, 20 lies between the bars. The size plays no part, so the
                          // ends of the bars are not tested here.
                          return std::min(std::abs(p.x), std::abs(p.y)) <= barOfCross / 2;
                      },
                      .updateSpecialShaderParams = setCross(barOfCross)};

// The centre is the centroid of the wedge alone: its corners lie at heights 0, h/2 and h/2, which
// average h/3, or 40 for a part 120 high.
const BeamShape alternator{.effect = "alternator",
                           .marginX = 0,
                           .marginY = 0,
                           .least = {120, 120},
                           .form = wedgeAndStem,
                           .contains = [](Point p, const ShapeSize& size) {  // its stem is too thin to be held
                               const double x = size.width / 2, y = size.height / 2;
                               return common::pointInTriangle(p, {-x, y}, {0, 0}, {x, y});
                           },
                           .centre = [](const ShapeSize& size) { return Point{0, size.height / 3}; },
                           .updateSpecialShaderParams = [](platform::Effect& effect, const ShapeSize&) {
                               effect.set("box", {stemOfAlternator, 0});
                           }};

const BeamShape triangle{.effect = "triangle", .marginX = 0, .marginY = 0};
const BeamShape isoscelesTriangle{.effect = "triangle", .marginX = 0, .marginY = 0, .least = {60, 60}};
const BeamShape trapezoid{.effect = "trapezoid"};

const BeamShape specialL = [] {
    BeamShape shape = special("shape_L", {Limb::left, Limb::bottom});
    shape.texture = ground;
    return shape;
}();
const BeamShape specialT = special("shape_T", {Limb::bottom, Limb::upright});
const BeamShape specialU = special("shape_U", {Limb::left, Limb::right, Limb::bottom});
const BeamShape specialLL = special("shape_ll", {Limb::left, Limb::right});

}  // namespace app::parts::shapes
