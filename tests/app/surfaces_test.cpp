#include "app/lib/graphics/drawing_settings.h"
#include "app/lib/graphics/material.h"
#include "app/lib/graphics/shadow.h"
#include "lib/spare/sprite_sheet_packer.h"
#include "platform/drawing/renderer.h"
#include "support/game_test.h"

using namespace app;
using platform::Circle;
using platform::Point;
using platform::Rect;

namespace {

class Surfaces : public GameTest {
protected:
    static void save(const char* name) {
        platform::loop().draw();
        platform::renderer().savePicture(std::string(buildFolder) + "/" + name);
    }
};

}  // namespace

TEST_F(Surfaces, MaterialsRepeatAndGrow) {
    using Type = Material::ScaleType;
    const std::string paper = "assets/images/textures/large/12.jpg";
    const double unit = image::getImageInfo(paper).value().x;
    const struct {
        double width, height;
        Type type;
        double zoom, across, down;  // the picture's share of the rectangle
    } cases[] = {{2 * unit, unit / 2, Type::zoomEven, 2, 1, 4},
                 {2 * unit, unit / 2, Type::clamp, 2, 1, 4},
                 {unit / 2, unit / 2, Type::clamp, 1, 2, 2},
                 {unit / 2, unit / 2, Type::zoomEven, 0.5, 1, 1},
                 {2 * unit, 4 * unit, Type::natural, 1, 0.5, 0.25}};
    std::vector<std::unique_ptr<Material>> shown;
    double x = 60;
    for (const auto& each : cases) {
        auto& material = shown.emplace_back(std::make_unique<Material>(paper, each.width, each.height, each.type));
        EXPECT_NEAR(material->zoomValue, each.zoom, 1e-9);
        EXPECT_NEAR(material->view->fill().scaleX, each.across, 1e-9);
        EXPECT_NEAR(material->view->fill().scaleY, each.down, 1e-9);
        platform::stage()->insert(material->view);
        material->view->setPosition(x += each.width / 2, 200);
        x += each.width / 2 + 40;
    }
    auto shadow = Shadow::createByMaterial(*shown.front());
    platform::stage()->insert(0, shadow);
    shadow->setPosition(shown.front()->view->position());

    Material moved("nowhere.jpg", 300, 300, Type::natural, {24, 0});
    EXPECT_EQ(moved.texture->path(), drawing::getDefaultTexturePath());
    EXPECT_NEAR(moved.view->fill().x * moved.unit.x, 24, 1e-9);
    platform::stage()->insert(moved.view);
    moved.view->setPosition(300, 600);
    save("materials.png");
}

TEST_F(Surfaces, APackedSheetGivesItsPicturesBack) {
    lib::SpriteSheetPacker packer("assets/packed", platform::Folder::documents);
    EXPECT_FALSE(packer.writeSpriteFile());
    const auto add = [&](platform::Ref<platform::Shape> shape, const char* name, const char* color) {
        shape->name = name;
        shape->setFillColor(platform::Color::fromHex(color));
        packer.addImage(shape);
    };
    add(platform::make<Rect>(100, 100), "first", "#ff0000");
    packer.pack();
    EXPECT_EQ(Point(packer.width, packer.height), (Point{100, 100}));
    add(platform::make<Rect>(100, 100), "second", "#00ff00");
    packer.pack();
    EXPECT_EQ(Point(packer.width, packer.height), (Point{100, 208}));  // a tie goes downwards
    add(platform::make<Circle>(30), "round", "#0000ff");
    add(platform::make<Rect>(40, 20), "flat", "#ffff00");
    add(platform::make<Rect>(20, 90), "tall", "#ff00ff");
    packer.pack();
    platform::files::makeFolders("assets", platform::Folder::documents);
    ASSERT_TRUE(packer.writeSpriteFile());

    // As the game reads any sheet.
    platform::files::setFolder(platform::Folder::resource, (folders.root / "documents").string());
    const auto sheet = image::getSheet("assets/packed.png");
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    ASSERT_TRUE(sheet);
    const std::vector<std::uint8_t> pixels = platform::readPixels(sheet->texture);
    const std::map<std::string, std::array<int, 3>> colors{{"first", {255, 0, 0}},
                                                           {"second", {0, 255, 0}},
                                                           {"round", {0, 0, 255}},
                                                           {"flat", {255, 255, 0}},
                                                           {"tall", {255, 0, 255}}};
    for (const auto& [name, color] : colors) {
        const platform::Frame* frame = sheet->frame(name);
        ASSERT_TRUE(frame) << name;
        const auto at = [&](double x, double y) {
            const std::size_t pixel = static_cast<std::size_t>(y) * sheet->texture->pixelWidth() + static_cast<std::size_t>(x);
            return std::array<int, 3>{pixels[pixel * 4], pixels[pixel * 4 + 1], pixels[pixel * 4 + 2]};
        };
        EXPECT_EQ(at(frame->x + frame->width / 2, frame->y + frame->height / 2), color) << name;
        EXPECT_EQ(at(frame->x + frame->width / 2, frame->y + 1), color) << name;
        EXPECT_EQ(at(frame->x + frame->width / 2, frame->y + frame->height - 2), color) << name;
    }
}
