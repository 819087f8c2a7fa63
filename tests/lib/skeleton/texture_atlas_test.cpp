#include "lib/skeleton/texture_atlas.h"

#include "../graphics/picture_test.h"
#include "fixture.h"
#include "lib/skeleton/skeleton_error.h"
#include "lib/spare/skeleton_bounds.h"
#include "support/test_folders.h"

using namespace lib::skeleton;
using platform::make;
using platform::Rect;

namespace {

// A page with an upright picture, red with a blue upper half; the same one rotated; and a green one that lost an empty
// left half.
constexpr char atlasText[] = R"(
page.png
size: 64, 64
format: RGBA8888
filter: Linear, Linear
repeat: none
upright
  rotate: false
  xy: 0, 0
  size: 20, 10
  orig: 20, 10
  offset: 0, 0
  index: -1
lying
  rotate: true
  xy: 30, 0
  size: 20, 10
  split: 1, 2, 3, 4
  orig: 20, 10
  offset: 0, 0
  index: -1
cut
  rotate: false
  xy: 0, 30
  size: 10, 10
  orig: 20, 10
  offset: 10, 0
  index: -1
)";

class Atlas : public PictureTest {
protected:
    void SetUp() override {
        PictureTest::SetUp();
        std::filesystem::create_directories(folders.root / "resource/skel");
        platform::files::setFolder(platform::Folder::resource, folders.root / "documents");
        platform::files::setFolder(platform::Folder::documents, folders.root / "documents");
        auto page = make<platform::Group>();
        const auto paint = [&](double left, double top, double width, double height, const char* color) {
            auto part = page->add<Rect>(left + width / 2, top + height / 2, width, height);
            part->setFillColor(platform::Color::fromHex(color));
        };
        paint(0, 0, 20, 5, "#0000ff");
        paint(0, 5, 20, 5, "#ff0000");
        paint(30, 0, 5, 20, "#0000ff");  // on its left side: what was up is at the left
        paint(35, 0, 5, 20, "#ff0000");
        paint(0, 30, 10, 10, "#00ff00");
        platform::files::makeFolders("skel", platform::Folder::documents);
        ASSERT_TRUE(platform::savePng(page, "skel/page.png", platform::Folder::documents, {{0, 0, 64, 64}}));
        platform::files::write("skel/a.atlas", atlasText, platform::Folder::documents);
    }
    TestFolders folders;
    static constexpr char figure[] = R"({"bones":[{"name":"root"}],
        "slots":[{"name":"a","bone":"root","attachment":"upright"},{"name":"b","bone":"root","attachment":"lying"},
            {"name":"c","bone":"root","attachment":"cut","color":"ffffffff"}],
        "skins":[{"name":"default","attachments":{
            "a":{"upright":{"x":-30,"width":20,"height":10}}, "b":{"lying":{"width":20,"height":10}},
            "c":{"cut":{"x":30,"width":20,"height":10}}}}]})";

    void expectPicture(SkeletonExt& skeleton, const char* how) {
        skeleton.updateTransfroms();
        root->insert(skeleton.group);
        Picture picture = look(60, 20);
        for (double x : {-38.0, -22.0, -8.0, 8.0}) {
            EXPECT_GT(picture.at(x, -3).b, 200) << how << x;
            EXPECT_GT(picture.at(x, 2).r, 200) << how << x;
        }
        EXPECT_EQ(picture.at(25, 0).a, 0) << how;
        EXPECT_GT(picture.at(35, 0).g, 200) << how;
        skeleton.group->removeSelf();
    }
};

}  // namespace

TEST_F(Atlas, EverySkeletonFindsItsPicturesThere) {
    const auto atlas = TextureAtlas::load("a.atlas", "skel");
    ASSERT_EQ(atlas->pages().size(), 1u);
    EXPECT_EQ(atlas->pages()[0].regions[1].splits->at(3), 4);

    SkeletonExt plain(readSkeleton(figure));
    atlas->setupImageFunctions(plain);
    expectPicture(plain, "images ");

    SkeletonJson reader(std::make_shared<AtlasAttachmentLoader>(atlas));
    const std::shared_ptr<const SkeletonData> data = reader.readSkeletonData(std::string(figure));
    SkeletonExt meshes(data, nullptr, SkeletonMode::seperatedMesh);
    expectPicture(meshes, "meshes ");

    SkeletonExt shown(data, nullptr, SkeletonMode::batchedMesh), batched(data, nullptr, SkeletonMode::batchedMesh);
    expectPicture(shown, "batch ");
    EXPECT_EQ(shown.getBatches(), 1);
    batched.slots[1].color.g = 0.5;
    batched.updateTransfroms();
    EXPECT_EQ(batched.getBatches(), 3);
    EXPECT_EQ(batched.group->numChildren(), 3);
    batched.setAttachment("b", "");
    batched.vertexEffect = [](platform::Mesh::Vertex& vertex) { vertex.y += 5; };
    batched.updateTransfroms();
    EXPECT_EQ(batched.group->numChildren(), 1);
    EXPECT_NEAR(batched.group->localBounds().centre().y, 5, 1e-6);

    EXPECT_THROW(TextureAtlas::load("b.atlas", "skel"), SkeletonError);
    EXPECT_THROW(TextureAtlas::parse("\npage.png\nformat: x\nfilter: a, b\nrepeat: none\none\n  rotate: false\n"),
                 SkeletonError);
}

TEST(SkeletonBoundsTest, FollowThePose) {
    Skeleton skeleton(readSkeleton(R"({"bones":[{"name":"root","x":100}],"slots":[{"name":"s","bone":"root","attachment":"box"}],
        "skins":[{"name":"default","attachments":{"s":{"box":{"type":"boundingbox","vertexCount":3,
            "vertices":[0,0,20,0,0,20]}}}}]})"));
    skeleton.updateWorldTransform();
    SkeletonBounds bounds;
    bounds.update(skeleton);
    EXPECT_EQ(bounds.getBox().xMax, 120);
    EXPECT_TRUE(bounds.containsPoint({105, 5}));
    EXPECT_FALSE(bounds.containsPoint({118, 18}));
    EXPECT_TRUE(bounds.intersectsSegment({90, 5}, {110, 5}));
    EXPECT_FALSE(bounds.intersectsSegment({90, 30}, {130, 30}));
    skeleton.setAttachment("s", "");
    bounds.update(skeleton);
    EXPECT_TRUE(bounds.getShapes().empty());
}
