#include "app/lib/image.h"

#include <gtest/gtest.h>

#include "lib/graphics/shader.h"
#include "platform/files/files.h"
#include "support/folders.h"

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

}  // namespace
