#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

// What the effect draws and the body is made of: widths of a tooth within the disc and at its tip, the length of a
// tooth with its part within the disc, and how many there are. Kernels have pockets in place of teeth.
struct Teeth {
    double base, tip, depth;
    int count;
};
using TeethAt = std::function<Teeth(double width)>;

// Proportions of a toothed wheel whose teeth stand `pitch` apart.
struct ToothForm {
    double tip, base, depth;
    explicit ToothForm(double pitch) {
        const double module = pitch / M_PI, slant = module * std::tan(20 * M_PI / 180);
        tip = pitch / 2 - 2 * slant;
        const double root = pitch / 2 + 2.5 * slant;
        base = 2 * root - tip;
        depth = 2.25 * module;
    }
};

int countOf(double width) { return std::max(static_cast<int>(std::floor(width / 20 - 2 + 1e-9)), 3); }

Teeth involuteTeeth(double width) {
    const ToothForm tooth(20 * M_PI);
    return {tooth.base, tooth.tip, tooth.depth, countOf(width)};
}
Teeth sharpTeeth(double width) {
    const ToothForm tooth(64);
    return {tooth.base, 0, 2 * tooth.depth, countOf(width)};
}

// A tooth that points to the right, turned to its place.
std::vector<Points> around(const Points& tooth, int count) {
    std::vector<Points> teeth;
    for (int i = 0; i < count; ++i) teeth.push_back(turned(tooth, 2 * M_PI * i / count));
    return teeth;
}

// Slimmer than it is drawn, and its corners are taken off: wheels find into each other, and turn also where they stand
// a little too close.
Points involuteTooth(double radius, const Teeth& teeth) {
    const double root = radius - teeth.depth, chamfer = 6;
    const double foot = 0.6 * (teeth.base / 2 - chamfer), tip = 0.8 * teeth.tip / 2;
    return {{root, foot},        {root, -foot},        {radius - 8, -tip}, {radius - 2, chamfer - tip},
            {radius - 2, tip - chamfer}, {radius - 8, tip}};
}
Points sharpTooth(double radius, const Teeth& teeth) {
    const double root = radius - teeth.depth;
    return {{root, teeth.base / 2}, {root, -teeth.base / 2}, {radius - 2, 0}};
}
Points spike(double radius, const Teeth& teeth) {
    const double root = 0.75 * (radius - teeth.depth / 2), half = teeth.base / 2;
    return {{root, half}, {root, -half}, {radius - 2, -half}, {radius - 2, half}};
}

using ToothAt = Points (*)(double radius, const Teeth& teeth);

BeamShape wheel(const char* effect, TeethAt teethAt) {
    BeamShape shape{.effect = effect, .marginX = 0, .marginY = 0, .resizing = Resizing::even, .least = {128, 128}};
    shape.contains = [](Point p, const ShapeSize& size) { return std::hypot(p.x, p.y) <= size.width / 2; };
    shape.updateSpecialShaderParams = [teethAt](platform::Effect& drawn, const ShapeSize& size) {
        const Teeth teeth = teethAt(size.width);
        drawn.set("gear", {teeth.base, teeth.tip, teeth.depth, static_cast<double>(teeth.count)});
    };
    return shape;
}

// The disc that bears the teeth may be smaller by some units than the drawn one.
BeamShape toothedWheel(TeethAt teethAt, ToothAt toothAt, double slack = 0) {
    BeamShape shape = wheel("gear", teethAt);
    shape.form = [=](const ShapeSize& size) {
        const Teeth teeth = teethAt(size.width);
        const double disc = (size.width - teeth.depth) / 2;
        return Form{around(toothAt(size.width / 2, teeth), teeth.count), disc - std::min(slack, 0.15 * disc)};
    };
    return shape;
}

// ---- Spikes on a hub ----

BeamShape spikedWheel(int count, double (*depthAt)(double width)) {
    auto teethAt = [=](double width) { return Teeth{16, 16, std::max(depthAt(width), 0.0), count}; };
    BeamShape shape = toothedWheel(teethAt, spike);
    shape.contains = [=](Point p, const ShapeSize& size) {
        const Teeth teeth = teethAt(size.width);
        if (std::hypot(p.x, p.y) <= (size.width - teeth.depth) / 2) return true;
        const auto spikes = around(spike(size.width / 2, teeth), teeth.count);
        return std::any_of(spikes.begin(), spikes.end(), [p](const Points& at) {
            return common::pointInTriangle(p, at[0], at[1], at[2]) || common::pointInTriangle(p, at[0], at[2], at[3]);
        });
    };
    return shape;
}

double longSpikes(double width) { return width - 64; }  // the hub keeps its size

// ---- Kernels: pockets in the rim carry marbles on ----

constexpr double pocket = 64, pocketRadius = pocket / 2 + 5;

// A hub with a corner at the ground of every pocket, and teeth cut across into layers: no piece lies far from its
// place, so wheels that touch have few pieces to compare.
Form kernelForm(const ShapeSize& size, int count) {
    const double radius = size.width / 2, turn = 2 * M_PI / count;
    const double opening = 2 * std::asin(std::min(pocketRadius / size.width, 1.0));  // half of it, seen from the middle
    const double half = M_PI / 2 - opening / 2, rimSweep = turn - 2 * opening;
    const int pieces = steps(2 * half, pocketRadius, 16);
    const Points pocket = arc({radius, 0}, pocketRadius, M_PI + half, M_PI - half, pieces);
    const Points nextPocket = turned(pocket, turn);
    const Points rim = arc({}, radius, opening, opening + rimSweep,
                           steps(rimSweep, radius, common::calcArcLength(size.width)));

    std::vector<Points> tooth;
    int left = (pieces + 1) / 2, right = pieces / 2;  // from the grounds of both pockets up to the rim
    const Points ground{pocket[left], nextPocket[right]};
    for (; right > 1; ++left, --right)
        tooth.push_back({pocket[left], pocket[left + 1], nextPocket[right - 1], nextPocket[right]});
    tooth.push_back(rim);
    tooth.back().insert(tooth.back().end(), {nextPocket[right], pocket[left]});

    Form form{{Points()}};
    for (int i = 0; i < count; ++i) {
        const Points corners = turned(ground, i * turn);
        form.solids[0].insert(form.solids[0].end(), corners.begin(), corners.end());
        for (const Points& layer : tooth) form.solids.push_back(turned(layer, i * turn));
    }
    return form;
}

BeamShape kernel(double least, int (*countAt)(double width)) {
    BeamShape shape = wheel("organizer_kernel", [=](double width) { return Teeth{16, 16, pocket, countAt(width)}; });
    shape.isOnGrid = true;
    shape.least = {least, least};
    shape.most = {768, 768};
    shape.form = [=](const ShapeSize& size) { return kernelForm(size, countAt(size.width)); };
    return shape;
}

int asManyAsFit(double width) { return std::max(static_cast<int>(std::floor(M_PI * width / 128)), 3); }

}  // namespace

const BeamShape gear2 = toothedWheel(involuteTeeth, involuteTooth, 16);
const BeamShape sharpGear = toothedWheel(sharpTeeth, sharpTooth);
const BeamShape spinyGear = spikedWheel(9, [](double width) { return width / 3 + 4; });
const BeamShape spinyGear3 = spikedWheel(3, longSpikes);
const BeamShape spinyGear4 = spikedWheel(4, longSpikes);
const BeamShape spinyGear8 = spikedWheel(8, longSpikes);
const BeamShape organizerKernel = kernel(190, [](double) { return 4; });
const BeamShape organizerKernelInfinite = kernel(126, asManyAsFit);

}  // namespace app::parts::shapes
