#include "app/lib/image.h"

#include <gtest/gtest.h>

#include <fstream>

#include "lib/graphics/poly.h"
#include "lib/graphics/shader.h"
#include "lib/ui/image_maker.h"
#include "platform/files/files.h"
#include "platform/program/loop.h"
#include "support/folders.h"
#include "support/test_folders.h"

using namespace app;
using platform::Rect;

namespace {

constexpr char material[] = "assets/images/textures/texture_default.jpg";

class Images : public testing::Test {
protected:
    Images() {
        platform::files::setFolder(platform::Folder::resource, resourceFolder);
        lib::defineEffects();
    }
};

TEST_F(Images, ComeAtTheirListedSize) {
    auto play = image::newImageRect("assets/images/scene/home/play.png");
    EXPECT_EQ(platform::Point(play->width(), play->height()),
              *image::getImageInfo("assets/images/scene/home/play.png"));
    EXPECT_EQ(image::getImageInfo("nobody.png"), std::nullopt);
    try {
        image::newImageRect("nobody.png");
        FAIL();
    } catch (const std::runtime_error& problem) {
        EXPECT_STREQ(problem.what(), "cannot find [nobody.png] in image info data");
    }
}

TEST_F(Images, AShapeIsFilledAtTheSizeAtWhichItIsSeen) {
    platform::Point size = image::getImageInfo(material).value();
    for (const char* effect : {"triangle", "rectangle", "sd_circle"}) {
        auto body = platform::make<Rect>(size.x, size.y);
        body->setScale(-2, -3);
        std::optional<image::Tiling> tiling = image::repeatFillShape(body, effect, material);
        ASSERT_TRUE(tiling) << effect;
        EXPECT_EQ(tiling->x, 2);
        EXPECT_EQ(tiling->y, -3) << "a body on its head shows its material on its head";
        EXPECT_EQ(tiling->shaderName, effect);
        const platform::Effect* shown = body->fill().effect();
        ASSERT_TRUE(shown) << effect;
        EXPECT_EQ(shown->get("wh", 0), 2 * size.x);
        EXPECT_EQ(shown->get("wh", 1), 3 * size.y) << "sizes are never negative";
        EXPECT_EQ(shown->get("tiling", 1), -3);
    }
}

TEST_F(Images, APlainFillKeepsWhatItShows) {
    platform::Point size = image::getImageInfo(material).value();
    auto board = platform::make<Rect>(4 * size.x, size.y);
    EXPECT_EQ(image::repeatFill(board, material)->x, 4);
    platform::Effect* effect = board->fill().effect();
    EXPECT_EQ(image::repeatFill(board, material)->x, 4);
    EXPECT_EQ(board->fill().effect(), effect);
    image::clearCachedTexture();
    EXPECT_TRUE(board->fill().texture()) << "what is shown stays";
    EXPECT_FALSE(image::repeatFill(board, "nobody.png"));
}

TEST_F(Images, SheetsGiveTheirPicturesByName) {
    auto flag = image::createSingleImageFromSheet("cn", "assets/images/sprites/flags2.png");
    EXPECT_EQ(flag->width(), 128);
    EXPECT_THROW(image::createSingleImageFromSheet("xx", "assets/images/sprites/flags2.png"), std::runtime_error);
    EXPECT_EQ(image::getSheet("nobody.png"), nullptr);
}

// A sheet of two frames: an empty one, and one with a bar in its left half.
TEST(Sprites, GiveTheOutlineOfTheirFirstFrame) {
    TestFolders folders;
    const auto resources = folders.root / "resource";
    platform::Settings settings = folders.settings();
    settings.documentsFolder = resources;
    ASSERT_TRUE(platform::loop().start(settings));
    auto sheet = platform::make<platform::Group>();
    sheet->add<Rect>(40, 16, 16, 32);
    platform::savePng(sheet, "birds.png", platform::Folder::documents, {{0, 0, 64, 32}});
    std::ofstream(resources / "birds.json") << R"({"sheet":{"sheetContentWidth":64,"sheetContentHeight":32,"frames":[
        {"x":0,"y":0,"width":32,"height":32},{"x":32,"y":0,"width":32,"height":32}]}})";
    std::filesystem::create_directory(resources / "animations");
    std::ofstream(resources / "animations/fly.json")
        << R"({"sheet":"birds","sequence":[{"name":"fly","frames":[2,1]}]})";

    const auto before = std::exchange(lib::imageMaker(), image::newImageOrSprite);
    const lib::Poly bird = lib::Poly::createByImage("animations/fly", 8, nullptr, 2);
    EXPECT_EQ(bird.wh, (platform::Point{32, 32}));
    EXPECT_EQ(bird.getBounds().xMin, -32);
    EXPECT_EQ(bird.getBounds().xMax, 0);
    EXPECT_EQ(lib::Poly::createByBox("animations/fly", nullptr).getBounds().xMax, 16);
    EXPECT_TRUE(lib::Poly::createByImage("animations/none", 8, nullptr).vertices().empty());
    lib::imageMaker() = before;
    image::clearCachedTexture();
    platform::loop().end();
}

TEST_F(Images, ATextureIsKeptUnderAName) {
    const std::uint8_t white[] = {255, 255, 255, 255};
    auto painted = platform::Texture::fromPixels(1, 1, white);
    image::cacheTexture("painted", painted);
    EXPECT_EQ(image::getCachedTexture("painted"), painted);
    EXPECT_EQ(image::loadRepeatTexture("painted"), painted);
    image::preLoadTextures({material, "painted"});
    EXPECT_TRUE(image::getCachedTexture(material));
    image::clearPreload({material});
    EXPECT_FALSE(image::getCachedTexture(material));
    image::clearCachedTexture();
    EXPECT_FALSE(image::getCachedTexture("painted"));
}

}  // namespace
