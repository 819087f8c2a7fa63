#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"
#include "lib/ui/image_maker.h"
#include "parts_fixture.h"

using namespace app::parts;
using platform::Fixture;
using platform::Point;

namespace {

bool isInside(const Fixture& piece, Point p, double beyond = 0) {
    if (piece.radius) return std::hypot(p.x, p.y) <= *piece.radius + beyond;
    const double side = geometry::area(piece.polygon) < 0 ? -1 : 1;
    for (std::size_t i = 0; i < piece.polygon.size(); ++i) {
        const Point a = piece.polygon[i], edge = piece.polygon[(i + 1) % piece.polygon.size()] - a, to = p - a;
        if (side * (edge.x * to.y - edge.y * to.x) < -beyond * std::hypot(edge.x, edge.y)) return false;
    }
    return !piece.polygon.empty();
}

// How a part is drawn, to be asked point by point.
class Picture {
public:
    Picture(platform::DisplayObject* object, double width, double height) : width(width), height(height) {
        texture = platform::capture(object, {.area = {-width / 2, -height / 2, width / 2, height / 2}});
        if (texture) pixels = platform::readPixels(texture.get());
    }
    bool isEmpty() const { return pixels.empty(); }
    bool covers(Point p) const {
        const int columns = texture->pixelWidth(), rows = texture->pixelHeight();
        const int x = static_cast<int>((p.x / width + 0.5) * columns);
        const int y = static_cast<int>((p.y / height + 0.5) * rows);
        return x >= 0 && y >= 0 && x < columns && y < rows && pixels[4 * (std::size_t(y) * columns + x) + 3] > 40;  // glass, too
    }
    // Nothing changes within so many units.
    bool isClear(Point p, double reach) const {
        for (double x : {-reach, 0.0, reach})
            for (double y : {-reach, 0.0, reach})
                if (covers(p + Point{x, y}) != covers(p)) return false;
        return true;
    }

private:
    double width, height;
    platform::Ref<platform::Texture> texture;
    std::vector<std::uint8_t> pixels;
};

class DrawnParts : public Parts {
protected:
    static void SetUpTestSuite() {
        platform::Settings settings;
        settings.isHeadless = true;
        settings.resourceFolder = resourceFolder;
        canDraw = platform::loop().start(settings);
        otherMaker = std::exchange(lib::imageMaker(), app::image::newImageRect);
    }
    static void TearDownTestSuite() {
        lib::imageMaker() = otherMaker;
        platform::loop().end();
    }
    inline static std::function<platform::Ref<platform::Rect>(const std::string&)> otherMaker;
    inline static bool canDraw = false;
};

bool isZone(const app::PartRecord& row) {
    return row.script == "accelerate_pipe" || row.script == "decelerate_pipe" || row.script == "reset_pipe";
}

// Every script of the catalogue that is one shape. Some look larger than what they do: a funnel shows its inside, too.
std::vector<app::PartRecord> shapeRows() {
    std::vector<app::PartRecord> rows;
    std::set<std::string> known;
    for (const char* key : {"staticBeams", "beams", "connectors"})
        for (const app::PartRecord& row : app::catalogue().list(key))
            if (row.script != "funnel_pipe" && !isZone(row) &&
                known.insert(row.script + row.name + row.params.text("tileType")).second) rows.push_back(row);
    return rows;
}

}  // namespace

TEST(ShapesOfParts, HaveAsManyPiecesAsTheirSizeNeeds) {
    struct Case {
        const char* name;
        const BeamShape& shape;
        ShapeSize size;
        std::size_t pieces;
    };
    for (const Case& each : {
             Case{"ring", shapes::circleRing, {90, 90}, 17}, Case{"ring", shapes::circleRing, {256, 256}, 32},
             Case{"ring", shapes::circleRing, {2048, 2048}, 43},
             Case{"half ring", shapes::halfCircleRing, {256, 128}, 16},
             Case{"quarter", shapes::quarterCircleRing, {764, 764}, 8},
             Case{"quarter", shapes::quarterCircleRing, {1024, 1024}, 11},
             Case{"quarter", shapes::quarterCircleRing, {2048, 2048}, 21},
             Case{"shell", shapes::organizerShell, {256, 256}, 26},
             Case{"shell 2", shapes::organizerShell2, {320, 320}, 18},
             Case{"launcher shell", shapes::launcherShell, {320, 320}, 25},
             Case{"corner", shapes::curvedCorner, {500, 300}, 7}, Case{"elbow", shapes::elbowCorner, {500, 300}, 26},
             Case{"gear", shapes::gear2, {128, 128}, 4}, Case{"gear", shapes::gear2, {139, 139}, 4},
             Case{"gear", shapes::gear2, {140, 140}, 5}, Case{"gear", shapes::gear2, {2048, 2048}, 100},
             Case{"spikes", shapes::spinyGear, {256, 256}, 9}, Case{"spikes", shapes::spinyGear8, {256, 256}, 8},
         })
        EXPECT_EQ(each.shape.form(each.size).solids.size(), each.pieces) << each.name << " " << each.size.width;

    EXPECT_EQ(shapes::capsule.form({256, 96}).solids[0].size(), 20u);
    EXPECT_EQ(shapes::capsule.form({96, 256}).solids[0].size(), 20u);
    EXPECT_EQ(shapes::capsule.form({100, 100}).radius, 49);
    EXPECT_EQ(shapes::coneForm({256, 128}, 64, 128).solids[0].size(), 21u);
    EXPECT_EQ(shapes::coneForm({512, 256}, 256, 128).solids[0].size(), 31u);
    for (auto [width, points] : {std::pair{256.0, 14}, {255.0, 27}, {200.0, 21}})
        EXPECT_EQ(shapes::halfCirclePipe.form({width, width / 2}).walls[0].size(), points) << width;
    EXPECT_EQ(shapes::quarterCirclePipe.form({2048, 2048}).walls[0].size(), 91u);
}

TEST(ShapesOfParts, HaveTheirCornersWhereTheyAreDrawn) {
    auto expectPoint = [](Point p, double x, double y) {
        EXPECT_NEAR(p.x, x, 0.01);
        EXPECT_NEAR(p.y, y, 0.01);
    };
    const auto cam = shapes::snailCam.form({300, 350}).solids;
    expectPoint(cam.front()[1], 25, -73);
    expectPoint(cam.back().back(), 25, -173);
    expectPoint(cam[1][4], 148, 25);
    expectPoint(shapes::snailCam.centre({300, 350}), 25, 25);
    // Its right side is lower by 76; the body stands half a unit within the part.
    expectPoint(shapes::pointedShapeLeft.form({96, 256}).solids[0][2], 47.5, -128 + 76 + 0.5 + 2 * 76 / 128.0);
    EXPECT_NEAR(shapes::gear2.form({128, 128}).radius.value(), 0.85 * 41.5, 1e-9);
    EXPECT_NEAR(shapes::spinyGear3.form({700, 700}).radius.value(), 32, 1e-9);
}

// Bars, limbs, rings and channels are as thick in a large part as in a small one.
TEST(ShapesOfParts, KeepTheirThickness) {
    struct Case {
        const char* name;
        const BeamShape& shape;
        double inside;           // the farthest from an edge, or from the middle, that still belongs to it
        bool isFromMiddle = false;
    };
    for (const Case& each : {Case{"cross", shapes::cross, 16, true}, Case{"L", shapes::specialL, 48},
                             Case{"U", shapes::specialU, 48}, Case{"bars", shapes::specialLL, 48},
                             Case{"ring", shapes::circleRing, 48}, Case{"crossing", shapes::crossPipe, 32, true},
                             Case{"half pipe", shapes::halfCirclePipe, 64},
                             Case{"shell", shapes::organizerShell, 48}}) {
        for (double width : {200.0, 256.0, 900.0}) {
            const ShapeSize size{width, width};
            const bool isHalf = &each.shape == &shapes::halfCirclePipe;
            auto isOn = [&](double depth) {
                const double x = each.isFromMiddle ? depth : depth - width / 2;
                const double y = isHalf ? -width / 2 : each.isFromMiddle ? width / 4 : 0;
                return each.shape.contains({x, y}, size);
            };
            EXPECT_TRUE(isOn(each.inside - 0.1)) << each.name << " " << width;
            EXPECT_FALSE(isOn(each.inside + 0.1)) << each.name << " " << width;
        }
    }
}

// Whatever size a tool, a saved file or a shared creation asks for.
TEST(ShapesOfParts, HaveABodyAtAnySize) {
    for (const BeamShape* shape :
         {&shapes::rhombus, &shapes::cross, &shapes::alternator, &shapes::specialL, &shapes::specialT,
          &shapes::specialU, &shapes::specialLL, &shapes::pointedShapeLeft, &shapes::pointedShapeLeft2,
          &shapes::pointedShapeRight, &shapes::pointedShapeMiddle, &shapes::pointedShapeMiddle2, &shapes::circle,
          &shapes::ellipse, &shapes::capsule, &shapes::capsuleHole, &shapes::snailCam, &shapes::circleRing,
          &shapes::halfCircleRing, &shapes::halfCircle, &shapes::quarterCircleRing, &shapes::organizerShell,
          &shapes::organizerShell2, &shapes::launcherShell, &shapes::launcher, &shapes::curvedAlternator,
          &shapes::curvedBlock, &shapes::curvedCorner, &shapes::elbowCorner, &shapes::crossPipe, &shapes::housePipe,
          &shapes::slopePipe, &shapes::teePipe, &shapes::tilePipe[0], &shapes::tilePipe[2], &shapes::halfCirclePipe,
          &shapes::quarterCirclePipe, &shapes::funnelPipe, &shapes::gear2, &shapes::sharpGear, &shapes::spinyGear,
          &shapes::spinyGear3, &shapes::organizerKernel, &shapes::organizerKernelInfinite}) {
        for (double width = 4; width < 9000; width *= 1.37) {
            for (double height : {4.0, width, width / 2, 0.3 * width + 50, 8192.0}) {
                const ShapeSize size{width, height};
                double area = 0;
                for (const Fixture& each : fixturesOf(shape->form(size), size, {})) {
                    Points all = each.polygon;
                    all.insert(all.end(), each.chain.begin(), each.chain.end());
                    for (Point p : all) ASSERT_TRUE(std::isfinite(p.x) && std::isfinite(p.y)) << shape->effect << width;
                    area += std::abs(geometry::area(each.polygon)) + each.radius.value_or(0) + each.chain.size();
                }
                EXPECT_GT(area, 1) << shape->effect << " " << width << " x " << height;
            }
        }
    }
}

// Over a grid of points, except near the edges.
TEST_F(DrawnParts, AreWhereTheirBodiesAre) {
    ASSERT_TRUE(canDraw);
    constexpr double step = 11;
    int compared = 0;
    for (const app::PartRecord& row : shapeRows()) {
        if (row.script.starts_with("bone_connector")) continue;  // a box whose ends are round to the eye only
        const double edge = row.script == "gear2" ? 20 : 6;      // its teeth leave each other room
        for (auto [sx, sy] : {std::pair{1.0, 1.0}, {-1.37, 1.37}, {2.9, 2.9}}) {
            Base* part = machine->add(row);
            if (!dynamic_cast<Beam*>(part)) {
                if (part) part->removeSelf();
                continue;
            }
            part->setPosition(0, 0);
            part->setRotation(0);
            part->updateEditView(sx, sy, 0, 0);
            const Point size = part->getContentWH();
            Picture picture(machine->group(), size.x + 20, size.y + 20);
            ASSERT_FALSE(picture.isEmpty());
            part->start(*machine);
            const auto& fixtures = part->loader->spriteWithUniqueName("body")->bodyFixtures;
            int wrong = 0;
            Point first;
            for (double x = -size.x / 2; fixtures && x < size.x / 2; x += step) {
                for (double y = -size.y / 2; y < size.y / 2; y += step) {
                    if (!picture.isClear({x, y}, edge)) continue;
                    ++compared;
                    const bool isSolid = std::any_of(fixtures->begin(), fixtures->end(),
                                                     [&](const Fixture& each) { return isInside(each, {x, y}); });
                    if (isSolid != picture.covers({x, y}) && wrong++ == 0) first = {x, y};
                }
            }
            EXPECT_EQ(wrong, 0) << row.script << " " << size.x << " wide, first at " << first.x << ", " << first.y;
            part->stop();
            part->removeSelf();
            machine->parts.clear();
        }
    }
    EXPECT_GT(compared, 5000);
}
