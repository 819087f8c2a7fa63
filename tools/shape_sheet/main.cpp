// Contact sheets of the shape effects. Each row shows one shape as the parts set it up: small, normal, large, seen
// from afar, from near, mirrored, with a clear outline and with none.

#include <cstdio>

#include "lib/graphics/shader.h"
#include "lib/graphics/trail_renderer.h"
#include "platform/program/loop.h"

using namespace platform;

namespace {

// Renders shape effects into labelled grids of 300-unit cells, eight to a row, and saves them as
// PNGs. main walks the table from examples(), and addRow draws an entry once per Look through
// addShape, which fills a rectangle with the tile from material() and sets the effect's
// parameters. A page is written after six rows or at the end of the table. Without a name filter,
// drawOthers then adds one more picture, of effects that need parameters or textures of their own.
// The loop must be started and the effects defined before anything is drawn.
constexpr double cell = 300, rowsOnPage = 6, otherRows = 6, margin = 4;

// The table fills this by position, so the order of the fields matters. An entry with only a name
// is 200 by 200, and the empty default lets addShape call setUp without a check.
struct Example {
    std::string effect;
    double width = 200, height = 200;
    // What the part sets for its shape, by the body's drawn size.
    std::function<void(Effect&, double w, double h)> setUp = [](Effect&, double, double) {};
};

// Turns lengths into shares of the drawn width, so a wall keeps its length while the body changes
// size: for a wall of 32 on a body 240 wide, the normal look passes 32 / 244 = 0.13 and the small
// one 32 / 124 = 0.26.
std::function<void(Effect&, double, double)> ring(double wall, double gap) {
    return [=](Effect& e, double w, double) { e.set("ring", {wall / w, gap / w}); };
}

// For values that don't depend on the body's size; the returned function keeps its own copies of
// them.
std::function<void(Effect&, double, double)> with(std::string name, std::vector<double> values) {
    return [=](Effect& e, double, double) { e.set(name, values); };
}

const std::vector<Example>& examples() {
    // Built on the first call and kept, so the reference stays good. The gear's last value follows
    // the drawn width: floor(204 / 20 - 2) = 8 in the normal look, 3 at a width of 104 and 11 at
    // 264.
    static const std::vector<Example> all{
        {"rectangle", 240, 60},
        {"sd_circle"},
        {"capsule", 240, 80},
        {"sd_ellipse", 240, 140},
        {"sd_half_circle", 240, 120},
        {"capsule_hole", 240, 140,
         [](Effect& e, double w, double h) { e.set("hole", {(w - 64) / w, (h - 64) / h}); }},
        {"triangle", 200, 160, with("trianglePoint", {-1, 1, -1, -1})},
        {"trapezoid", 240, 120, with("rab", {0.5, 1})},
        {"rounded_cone", 240, 120, with("rab", {0.5, 1})},
        {"rhombus", 200, 200},
        {"rect_pipe", 240, 68},
        {"tile_pipe", 200, 200, with("tileInfo", {70, 70, 64, 64})},
        {"house_pipe", 200, 200, with("cross", {64, 0})},
        {"tee_pipe", 200, 128, with("cross", {64, 0})},
        {"cross_pipe", 200, 200, with("cross", {64, 0})},
        {"slope_pipe", 200, 200, with("cross", {64, 0})},
        {"funnel_pipe", 240, 120, ring(32, 64)},
        {"circle_ring", 200, 200, ring(48, 1)},
        {"rainbow_ring", 200, 200, ring(48, 1)},
        {"quarter_circle_pipe", 200, 200, ring(64, 1)},
        {"quarter_circle_ring", 200, 200, ring(48, 1)},
        {"half_circle_pipe", 240, 120, ring(64, 1)},
        {"half_circle_ring", 240, 120, ring(48, 1)},
        {"launcher_shell", 240, 240, ring(48, 192)},
        {"organizer_shell", 240, 240, ring(48, 64)},
        {"curved_block", 200, 200, ring(48, 1)},
        {"curved_alternator", 200, 200, ring(0, 1)},
        {"curved_corner", 220, 220, ring(48, 96)},
        {"elbow_corner", 240, 240, ring(48, 160)},
        {"cross", 200, 200},
        {"shape_L", 200, 200},
        {"shape_T", 200, 200},
        {"shape_U", 200, 200},
        {"shape_ll", 200, 200},
        {"alternator", 200, 200},
        {"bone", 240, 60},
        {"snail_cam", 210, 245},
        {"pointed_shape", 240, 80},
        {"pointed_shape_middle", 240, 160},
        {"pointed_shape_middle2", 200, 160, with("point", {0.3, 36})},
        {"gear", 200, 200,
         [](Effect& e, double w, double) { e.set("gear", {82.37, 16.86, 45, std::floor(w / 20 - 2)}); }},
        {"organizer_kernel", 200, 200, with("gear", {16, 16, 64, 4})},
    };
    return all;
}

// Tiles that show which way round they are.
Ref<Texture> material() {
    constexpr int size = 64;
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // A letter F from three bars: stem, top and middle. It has no symmetry, so a tile that
            // is flipped or turned gives itself away.
            bool isLetter = (x >= 14 && x < 20 && y >= 12 && y < 44) || (x >= 20 && x < 38 && y >= 12 && y < 18) ||
                            (x >= 20 && x < 32 && y >= 25 && y < 31);
            // Only the first column and row are darkened; the neighbouring tile's line closes the
            // other two sides when the texture repeats.
            bool isSeam = x == 0 || y == 0;
            int shade = isLetter ? 40 : isSeam ? 25 : 0;
            // The shade is taken from the colours but not from alpha. The largest shade, 40,
            // leaves 110 - 40 = 70 in the lowest channel, so the cast to a byte can't wrap.
            for (int color : {245 - shade, 196 - shade, 110 - shade, 255})
                pixels.push_back(static_cast<std::uint8_t>(color));
        }
    return Texture::fromPixels(size, size, pixels.data(), Wrap::repeat);
}

// size changes the body's own measures, while zoom scales the group around it. So "from near"
// draws a body of half size at double zoom, which brings a shape 240 wide to (120 + 4) * 2 = 248
// and keeps it inside its cell.
struct Look {
    const char* title;
    double size = 1, zoom = 1, mirrored = 1;
    Color outline = Color::fromHex("#1b2a41");
    double width = 3;
};

void addShape(Group* sheet, const Example& example, const Look& look, Point at, Texture* texture) {
    auto view = sheet->add<Group>();
    view->setPosition(at);
    view->setScale(look.zoom, look.zoom);
    view->setViewZoom(look.zoom);
    double w = example.width * look.size + margin, h = example.height * look.size + margin;
    auto body = view->add<Rect>(w, h);
    body->setXScale(look.mirrored);
    body->fill().setTexture(texture);
    Effect* effect = body->fill().setEffect(example.effect);
    // An effect that can't be set leaves the plain textured rectangle, and addRow still labels it.
    if (!effect) return;
    // Tiling counts repeats of the texture across the body: 204 / 64 = 3.19 for a shape of 200 at
    // normal size, and -3.19 when mirrored, to go with the negative x scale.
    effect->set("wh_tiling", {w, h, w / texture->width() * look.mirrored, h / texture->height()});
    effect->set("outlineColor", {look.outline.r, look.outline.g, look.outline.b, look.outline.a});
    // The triangle takes its outline width in the third component, the others in the first.
    // Setting one component leaves the rest of the parameter alone.
    int widthAt = example.effect == "triangle" ? 2 : 0;
    effect->setComponent("outlineWidth", widthAt, look.width);
    // Comes last, so what an example sets replaces the common values above. It gets the size with
    // the margin included.
    example.setUp(*effect, w, h);
}

void addRow(Group* sheet, const Example& example, double y, Texture* texture) {
    // Fields left out keep the defaults of Look. The last two differ on purpose: one has an
    // outline 3 wide with zero alpha, the other an opaque colour with zero width.
    const Look looks[] = {{"small", 0.5},
                          {"normal"},
                          {"large", 1.3},
                          {"from afar", 1, 0.3},
                          {"from near", 0.5, 2},
                          {"mirrored", 1, 1, -1},
                          {"clear outline", 1, 1, 1, Color::fromHex("#7eb63100")},
                          {"no outline", 1, 1, 1, Color::fromHex("#1b2a41"), 0}};
    double x = cell / 2;
    for (const Look& look : looks) {
        addShape(sheet, example, look, {x, y}, texture);
        auto label = sheet->add<Text>(example.effect + ", " + look.title, TextOptions{"sans", 14});
        label->setPosition(x, y + cell / 2 - 10);
        x += cell;
    }
}

using Parameters = std::vector<std::pair<std::string, std::vector<double>>>;

// The effect must not be null, as it is used without a check.
void setUp(Effect* effect, const Parameters& parameters) {
    for (const auto& [name, values] : parameters) effect->set(name, values);
}

// What is no part's shape: marks, frames, outlines of pictures, the break, a trail.
void drawOthers(Texture* texture) {
    while (now() < 700) loop().tick();  // some show little in their first moment
    auto sheet = stage()->add<Group>();
    sheet->add<Rect>(4 * cell, otherRows * cell / 2, 8 * cell, otherRows * cell)->setFillColor(Color::fromHex("#3e9dff"));
    int number = 0;
    // Hands out the cells row by row and labels them: number 0 is centred at (150, 150), number 9
    // at (450, 450). The calls below use 44 of the 48 cells; past 48, otherRows has to grow or the
    // picture is cut off.
    auto next = [&](const std::string& title) {
        Point at{(number % 8 + 0.5) * cell, (number / 8 + 0.5) * cell};
        ++number;
        sheet->add<Text>(title, TextOptions{"sans", 14})->setPosition(at.x, at.y + cell / 2 - 10);
        return at;
    };
    auto mark = [&](const std::string& name, double w, double h, const char* color, const Parameters& parameters,
                    Texture* filling = nullptr) {
        auto made = sheet->add<Rect>(w, h);
        made->setPosition(next(name));
        if (filling) made->fill().setTexture(filling);
        made->setFillColor(Color::fromHex(color));
        if (Effect* effect = made->fill().setEffect(name)) setUp(effect, parameters);
        return made;
    };
    for (double zoom : {0.4, 1.0, 3.0})
        mark("grid3", 280, 260, "#6cb9ed", {{"whOffset", {280, 260, -140, -130}}, {"zoom", {1 / zoom, zoom}},
                                            {"axisColor", {1, 1, 1, 1}}, {"strokeWidth", {64, 0.5, 0, 0}}});
    mark("camera_mark", 100, 100, "#ffffffbf", {{"wh_tiling", {100, 100, 1, 1}}, {"params", {6, 0.33333, 0.2, 1}}});
    mark("cubic_bezier", 260, 160, "#3d3d3dbf", {{"wh_tiling", {260, 160, 1, 1}}, {"strokeWidth", {51.2 / 260}}});
    mark("align_tool", 280, 260, "#ffffff", {{"wh_tiling", {280, 260, 1, 1}}, {"cross", {60, 120}},
                                             {"outlineColor", {1, 1, 1, 0.53}}, {"outlineWidth", {2}}});
    mark("region_mask", 280, 260, "#33333380", {{"wh_tiling", {280, 260, 1, 1}}, {"region", {160, 120}},
                                                {"outlineColor", {0, 0, 0, 1}}, {"outlineWidth", {3}}});
    mark("sd_circle2", 64, 64, "#ffffff", {{"wh_tiling", {64, 64, 1, 1}}, {"fillColor", {1, 1, 1, 0.53}},
                                           {"outlineColor", {0.67, 0.67, 0.67, 0.53}}});
    mark("rect_fill_stroke", 200, 128, "#ffffff", {{"wh_tiling", {200, 128, 1, 1}}, {"fillColor", {1, 1, 1, 0.2}},
                                                   {"outlineColor", {1, 1, 1, 1}}, {"outlineWidth", {3, 32}}});
    mark("trapezoid_fill_stroke", 200, 128, "#ffffff",
         {{"wh_tiling", {200, 128, 1, 1}}, {"fillColor", {1, 1, 1, 0.2}}, {"outlineColor", {1, 1, 1, 1}},
          {"rabStroke", {0.5, 1, 3}}});
    mark("circle", 120, 120, "#ff5050", {{"softness", {0.1}}});
    mark("circle_fill", 32, 32, "#ffffff", {{"width", {32}}, {"height", {32}}});
    mark("rectangle_fill", 122, 7, "#ffffff", {{"width", {122}}, {"height", {7}}});
    mark("rectangle_stroke", 200, 120, "#ffffff", {{"width", {200}}, {"height", {120}}, {"strokeWidth", {3}}});
    // 192.0 keeps the division out of integers, where 256 / 192 would be 1.
    mark("ring", 256, 192, "#ffffffbf", {{"aspectRatio", {256 / 192.0}}, {"radius", {0.4}}, {"thickness", {0.2}}});
    mark("dynamic_tilling", 200, 200, "#ffffff", {{"wh_tiling", {200, 200, 3.1, 3.1}}, {"transform", {0.2, 0.1, 0.3}}},
         texture);

    auto marble = mark("sd_circle_sheet", 200, 200, "#ffffff", {}, texture);
    // The frame and the tiling below describe the same window of the texture, in pixels and in
    // shares of 64: x 10 / 64, y 8 / 64, and half of each side.
    marble->fill().setFrame(Ref<Texture>(texture), {.x = 10, .y = 8, .width = 32, .height = 32, .sheetWidth = 64, .sheetHeight = 64});
    setUp(marble->fill().setEffect("sd_circle_sheet"), {{"wh", {200, 200}}, {"tiling", {10 / 64.0, 8 / 64.0, 0.5, 0.5}},
                                                        {"outlineColor", {0.4, 0.4, 0.4, 0.5}}, {"outlineWidth", {6, 1 / 6.0}}});

    // The two effects become one, under the name in the returned definition, and parameters take
    // the pass's name as a prefix. The noise stays the same in all four marks, so only the gap
    // differs.
    const EffectDefinition* breaking = lib::defineCustomMultiPass("sd_circle", "voronoi");
    for (double gap : {0.0, 0.2, 0.5, 0.9})
        mark(breaking->name, 200, 200, "#ffffff",
             {{"sd_circle.wh", {200, 200}}, {"sd_circle.tiling", {3.1, 3.1}}, {"voronoi.wh", {200, 200}},
              {"voronoi.noise", {4711}}, {"voronoi.gap", {gap}}},
             texture);

    // The canvas is 32 larger each way than the capsule's 200 by 100, which leaves room for
    // effects that reach past the shape. The marks after it share this one picture.
    auto canvas = Canvas::create(232, 132, 232, 132);
    auto shape = make<Rect>(200, 100);
    shape->fill().setTexture(texture);
    shape->fill().setEffect("capsule")->set("wh", {200, 100});
    canvas->draw(shape);
    canvas->refresh();
    mark("outline", 232, 132, "#ffffff", {{"x", {2}}, {"y", {2}}, {"color", {0.53, 0.53, 0.53, 0.6}}}, canvas);
    mark("blinked_outline", 232, 132, "#ffffff", {{"wh", {232, 132}}, {"color2", {1, 1, 1, 1}}}, canvas);
    mark("fast_blur", 232, 132, "#ffffff", {{"widthOffset", {2}}, {"heightOffset", {2}}}, canvas);
    mark("gaussian_blur", 232, 132, "#ffffff", {{"blurSize", {6}}}, canvas);
    mark("tint", 232, 132, "#ffffff33", {}, canvas);
    mark("aura", 232, 132, "#ffffff", {}, canvas);
    mark("reflection", 232, 132, "#ffffff", {{"waterLevel", {0.6}}}, canvas);
    mark("reflection", 232, 132, "#ffffff", {{"waterLevel", {0.4}}}, canvas);
    for (const char* name : {"resize", "resize_bell"})
        mark(name, 200, 200, "#ffffff", {{"scale_x", {0.5}}, {"scale_y", {0.5}}}, texture);
    mark("loading1", 200, 200, "#ffffff", {});
    mark("crunchy_gradient", 240, 240, "#ffffff", {{"color_r", {1}}, {"color_g", {0.75}}});
    mark("dynamic_neon_circle", 240, 240, "#ffffff", {});
    mark("circle_colored_outline", 120, 120, "#ffffff", {});
    mark("erase", 120, 120, "#ffffff", {});
    mark("scale", 200, 64, "#ffffff", {{"width", {200}}, {"height", {64}}});
    mark("ellipse", 244, 144, "#ffffff", {{"wh_tiling", {244, 144, 3.8, 2.2}}}, texture);
    mark("grid", 280, 260, "#ffffff", {{"whOffset", {280, 260, 0, 0}}});
    mark("grid2", 280, 260, "#ffffff", {{"wh", {280, 260}}, {"offset", {12, 6}}});
    auto ofTwo = [&](const std::string& name, Ref<Texture> first, Ref<Texture> second, const Parameters& parameters) {
        auto made = mark(name, 232, 132, "#ffffff", {}, canvas);
        // mark has set the effect over a single texture. With two in place it is set again, and
        // the parameters go to the effect that this call returns.
        made->fill().setTextures(first, second);
        setUp(made->fill().setEffect(name), parameters);
    };
    ofTwo("texture_tiling", canvas, Ref<Texture>(texture), {{"tilingX", {7}}, {"tilingY", {4}}});
    ofTwo("eraser", Ref<Texture>(texture), canvas, {});
    ofTwo("alpha_mask", Ref<Texture>(texture), canvas, {});

    Point at = next("trail");
    lib::TrailRenderer trail(nullptr, {sheet, "#ffffff", 0.4});
    // The angle runs from 0 to 3.2, just over half a turn, so the bend goes from (-60, -20) out to
    // about x = 50 and back to (-66, 100), relative to the cell's centre.
    for (int i = 0; i <= 16; ++i)  // round a bend, back, and round a corner
        trail.addPoint(at + Point{std::sin(i * 0.2) * 110 - 60, 100 - std::cos(i * 0.2) * 60 - 60}, now());
    for (Point p : {Point{60, 60}, Point{120, 60}, Point{120, -40}, Point{20, -90}}) trail.addPoint(at + p, now());
    trail.enterFrame({now()});
    savePng(sheet, "others.png", Folder::documents, {{0, 0, 8 * cell, otherRows * cell}});
    sheet->removeSelf();
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) return std::fputs("shape_sheet FOLDER [part of a name]\n", stderr), 2;
    std::string wanted = count > 2 ? arguments[2] : "";
    Settings settings;
    settings.isHeadless = true;
    settings.documentsFolder = arguments[1];
    if (!loop().start(settings)) return 1;
    lib::defineEffects();

    auto texture = material();
    Ref<Group> sheet;
    int rows = 0, page = 0;
    auto save = [&] {
        if (!sheet) return;
        // The height follows the rows in use, so a short last page is cropped. A filter of "pipe"
        // matches nine examples: one page 1800 high and one 900 high.
        double width = 8 * cell, height = rows * cell;
        savePng(sheet, "shapes" + std::to_string(++page) + ".png", Folder::documents, {{0, 0, width, height}});
        sheet->removeSelf();
        sheet = nullptr;
    };
    for (const Example& example : examples()) {
        if (example.effect.find(wanted) == std::string::npos) continue;
        if (!sheet) {
            sheet = stage()->add<Group>();
            sheet->add<Rect>(4 * cell, rowsOnPage * cell / 2, 8 * cell, rowsOnPage * cell)
                ->setFillColor(Color::fromHex("#3b82b8"));
            rows = 0;
        }
        addRow(sheet, example, (rows + 0.5) * cell, texture);
        if (++rows == rowsOnPage) save();
    }
    // Writes a page that is only partly filled. After a full one sheet is already null, and save
    // does nothing.
    save();
    if (wanted.empty()) drawOthers(texture);
    loop().end();
}
