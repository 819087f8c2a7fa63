#include "lib/graphics/skybox.h"

#include "lib/screen.h"
#include "picture_test.h"
#include "platform/files/files.h"
#include "support/folders.h"

using namespace lib;
using platform::Folder;

namespace {

class Sky : public PictureTest {
protected:
    void SetUp() override {
        PictureTest::SetUp();
        platform::files::setFolder(Folder::resource, resourceFolder);
        before = std::pair(screen::CX, screen::CY);
        screen::CX = screen::CY = 0;
    }
    void TearDown() override {
        std::tie(screen::CX, screen::CY) = before;
        PictureTest::TearDown();
    }
    std::pair<double, double> before;
};

}  // namespace

TEST_F(Sky, HasNoGapsWhileItTurns) {
    auto sky = platform::make<Skybox>("assets/images/scene/work_bench/themes/skybox01");
    ASSERT_EQ(sky->numChildren(), 6);
    root->insert(sky);
    root->setScale(0.25, 0.25);
    for (int step = 0; step < 12; ++step) {
        Picture picture = look(475, 192);  // a very wide window
        int gaps = 0;
        for (std::size_t i = 3; i < picture.rgba.size(); i += 4) gaps += picture.rgba[i] < 250;
        EXPECT_EQ(gaps, 0) << "step " << step;
        sky->rotate({-1, 0, 0}, 0.4);
        sky->rotate({0, -1, 0}, 0.25);
        sky->render();
    }
}

TEST(Vec3, TurnsAboutAnAxis) {
    Vec3 turned = Vec3{1, 0, 0}.rot_around({0, 0, 1}, std::acos(0.0));
    EXPECT_NEAR((turned - Vec3{0, 1, 0}).len(), 0, 1e-12);
}
