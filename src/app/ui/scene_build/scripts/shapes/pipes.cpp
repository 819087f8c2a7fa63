#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

// Channels are 64 wide and their walls stand 1 unit within them, so that the walls of all pipes meet in one line.
namespace app::parts::shapes {

using namespace geometry;

namespace {

constexpr double bore = channel / 2 - fixtureOffset;

struct HalfSize {
    double x, y;
    explicit HalfSize(const ShapeSize& size) : x(size.width / 2 - fixtureOffset), y(size.height / 2 - fixtureOffset) {}
};

bool isOnPlus(Point p, const ShapeSize&) { return std::min(std::abs(p.x), std::abs(p.y)) <= channel / 2; }

bool isOnTee(Point p, const ShapeSize& size) {
    const double across = p.y + size.height / 4;
    return std::abs(across) <= channel / 2 || (std::abs(p.x) <= channel / 2 && across > 0);
}

Form straight(const ShapeSize& size) {
    const HalfSize at(size);
    return {{inset(size, fixtureOffset)}, {}, {{{-at.x, -at.y}, {at.x, -at.y}}, {{-at.x, at.y}, {at.x, at.y}}}};
}

Form crossing(const ShapeSize& size) {
    const HalfSize at(size);
    Form form{{box(-at.x, -bore, at.x, bore), box(-bore, -at.y, bore, at.y)}};
    for (double x : {-1, 1})
        for (double y : {-1, 1}) form.walls.push_back(mirrored({{at.x, bore}, {bore, bore}, {bore, at.y}}, x, y));
    return form;
}

// An inlet in its roof, and a passage along its floor.
Form houseWalls(const ShapeSize& size) {
    const HalfSize at(size);
    const double eaves = std::max(at.y - channel, -at.y), inlet = std::min(channel / 2, at.x);
    const Points right{{inlet, -at.y}, {at.x, -at.y}, {at.x, eaves}};
    return {{inset(size, fixtureOffset)}, {}, {{{-at.x, at.y}, {at.x, at.y}}, right, mirrored(right, -1, 1)}};
}

// From the upper left to the lower right corner.
Form slope(const ShapeSize& size) {
    const HalfSize at(size);
    const double height = std::min(2 * bore, 2 * at.y);
    const Points upper{{-at.x, -at.y}, {at.x, at.y - height}}, lower{{-at.x, height - at.y}, {at.x, at.y}};
    return {{{upper[0], upper[1], lower[1], lower[0]}}, {}, {upper, lower}};
}

// Across in the middle of its upper half, and down from there.
Form tee(const ShapeSize& size) {
    const HalfSize at(size);
    const double across = -size.height / 4, floor = across + bore;
    const Points right{{at.x, floor}, {bore, floor}, {bore, at.y}};
    return {{box(-at.x, across - bore, at.x, floor), box(-bore, floor, bore, at.y)},
            {},
            {{{-at.x, across - bore}, {at.x, across - bore}}, right, mirrored(right, -1, 1)}};
}

Form tile(const ShapeSize& size, int numWalls) {
    const HalfSize at(size);
    Form form{.solids = {inset(size, fixtureOffset)}, .isOpen = true};
    if (numWalls == 1) form.walls = {{{-at.x, -at.y}, {at.x, -at.y}}};
    if (numWalls == 2) form.walls = {{{at.x, -at.y}, {-at.x, -at.y}, {-at.x, at.y}}};
    return form;
}

BeamShape pipe(const char* effect, ShapeSize least, std::function<Form(const ShapeSize&)> form) {
    return {.effect = effect,
            .marginX = 0,
            .marginY = 0,
            .isRect = true,
            .canBePinned = false,
            .isStatic = true,
            .isOnGrid = true,
            .least = least,
            .form = std::move(form),
            .updateSpecialShaderParams = [](platform::Effect& drawn, const ShapeSize&) {
                drawn.set("cross", {channel, 0});
            }};
}

// It keeps its proportions, so that its channels stay on the grid.
BeamShape junction(const char* effect, Form (*form)(const ShapeSize&), bool (*contains)(Point, const ShapeSize&)) {
    BeamShape shape = pipe(effect, {120, 0}, form);
    shape.isRect = false;
    shape.isCircle = true;
    shape.resizing = Resizing::evenUnturned;
    shape.contains = contains;
    return shape;
}

// tileInfo moves and enlarges the outlined box, so that only edges with a wall are seen.
BeamShape tileOf(int numWalls) {
    BeamShape shape = pipe("tile_pipe", {60, 60}, [=](const ShapeSize& size) { return tile(size, numWalls); });
    shape.updateSpecialShaderParams = [=](platform::Effect& drawn, const ShapeSize&) {
        drawn.set("tileInfo", {numWalls > 1 ? 70.0 : 0, numWalls > 0 ? 70.0 : 0, 64, 64});
    };
    return shape;
}

BeamShape straightPipe() {
    BeamShape shape = pipe("rect_pipe", {0, 68}, straight);
    shape.marginY = 4;
    shape.isHeightFixed = true;
    shape.updateSpecialShaderParams = nullptr;
    return shape;
}

BeamShape gate(double inside) {
    BeamShape shape = tileOf(0);
    shape.least = {62, 62};
    shape.form = [=](const ShapeSize& size) { return Form{{inset(size, inside)}}; };
    return shape;
}

}  // namespace

const BeamShape rectPipe = straightPipe();
const BeamShape blockPipe = gate(fixtureOffset);
const BeamShape acceleratePipe = gate(10);  // a marble is well inside before anything happens
const BeamShape crossPipe = junction("cross_pipe", crossing, isOnPlus);
const BeamShape teePipe = junction("tee_pipe", tee, isOnTee);
const BeamShape housePipe = pipe("house_pipe", {250, 120}, houseWalls);
const BeamShape slopePipe = pipe("slope_pipe", {120, 120}, slope);
const BeamShape tilePipe[3] = {tileOf(0), tileOf(1), tileOf(2)};

}  // namespace app::parts::shapes
