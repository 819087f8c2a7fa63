#include "lib/skeleton/skeleton_ext.h"

#include <gtest/gtest.h>

#include "fixture.h"

using namespace lib::skeleton;
using platform::make;
using platform::Rect;

namespace {

class SkeletonDrawing : public testing::Test {
protected:
    SkeletonExt skeleton{readSkeleton(R"({"bones":[{"name":"root"},{"name":"arm","parent":"root","x":10,"y":20}],
        "slots":[{"name":"a","bone":"arm","attachment":"a"},{"name":"b","bone":"root","attachment":"b","blend":"additive"},
            {"name":"c","bone":"root","attachment":"c","color":"ff80ff80"}],
        "skins":[{"name":"default","attachments":{
            "a":{"a":{"x":5,"width":10,"height":4,"rotation":90},"a2":{"width":1,"height":1}},
            "b":{"b":{"width":2,"height":2}}, "c":{"c":{"width":2,"height":2}}}}]})")};
    Bone& arm = *skeleton.findBone("arm");
    int made = 0;

    SkeletonDrawing() {
        skeleton.createImage = [this](const RegionAttachment& region) {
            ++made;
            platform::Ref<platform::DisplayObject> image = make<Rect>(region.width, region.height);
            image->name = region.name;
            return image;
        };
        skeleton.updateTransfroms();
    }
    platform::DisplayObject& image(const std::string& name) {
        for (int i = 0; i < skeleton.group->numChildren(); ++i)
            if (skeleton.group->child(i)->name == name) return *skeleton.group->child(i);
        throw std::runtime_error("no image " + name);
    }
    std::string order() {
        std::string names;
        for (int i = 0; i < skeleton.group->numChildren(); ++i) names += skeleton.group->child(i)->name;
        return names;
    }
};

}  // namespace

TEST_F(SkeletonDrawing, ImagesFollowTheirBones) {
    EXPECT_EQ(image("a").position(), (platform::Point{15, -20})) << "up in the file is up on the screen";
    EXPECT_NEAR(image("a").rotation(), -90, 1e-9);
    arm.local.x += 3;
    arm.local.rotation = 30;
    arm.local.scaleX = arm.local.scaleY = 2;
    skeleton.updateTransfroms();
    EXPECT_NEAR(image("a").rotation(), -120, 1e-9);
    EXPECT_NEAR(image("a").xScale(), 2, 1e-9);
    EXPECT_EQ(made, 3) << "each was made once";
}

TEST_F(SkeletonDrawing, WhatTheOwnerDidStays) {
    image("a").translate(10, 0);
    image("a").scale(3, 1);
    for (double scale : {0.5, 0.0, 0.0, 1.0}) {  // a bone that is hidden by its scale comes back as it was
        arm.local.scaleX = arm.local.scaleY = scale;
        arm.local.y += 1;
        skeleton.updateTransfroms();
    }
    EXPECT_EQ(image("a").x(), 25);
    EXPECT_EQ(image("a").xScale(), 3);
    EXPECT_EQ(image("a").yScale(), 1);
}

// The four corners of the image lie where the attachment has them, whichever way the bones are mirrored.
TEST_F(SkeletonDrawing, MirroredBonesMirrorTheirImages) {
    const std::pair<double, double> scales[] = {{-1, 1}, {1, -1}, {-2, -1}, {2, 0.5}};
    auto& region = static_cast<const RegionAttachment&>(*skeleton.findSlot("a")->attachment);
    for (auto [scaleX, scaleY] : scales) {
        arm.local.scaleX = scaleX;
        arm.local.scaleY = scaleY;
        skeleton.updateTransfroms();
        auto corners = region.computeWorldVertices(arm);
        platform::Matrix matrix = image("a").localMatrix();
        const platform::Point own[] = {{5, 2}, {-5, 2}, {-5, -2}, {5, -2}};
        for (int i = 0; i < 4; ++i) {
            EXPECT_NEAR(matrix.apply(own[i]).x, corners[i * 2], 1e-9) << scaleX << " " << scaleY << " corner " << i;
            EXPECT_NEAR(matrix.apply(own[i]).y, corners[i * 2 + 1], 1e-9) << scaleX << " " << scaleY << " corner " << i;
        }
    }
}

TEST_F(SkeletonDrawing, OrderTintAndBlend) {
    EXPECT_EQ(order(), "abc");
    std::swap(skeleton.drawOrder[0], skeleton.drawOrder[2]);
    skeleton.updateTransfroms();
    EXPECT_EQ(order(), "cba");

    auto& b = dynamic_cast<Rect&>(image("b"));
    EXPECT_EQ(b.fill().blend, platform::Blend::add);
    skeleton.premultipliedAlpha = true;
    skeleton.updateTransfroms();
    auto& c = dynamic_cast<Rect&>(image("c"));
    EXPECT_NEAR(c.alpha(), 0.5, 0.01);
    EXPECT_NEAR(c.fill().color.g, 0.25, 0.01);
}

TEST_F(SkeletonDrawing, AttachmentsComeAndGo) {
    skeleton.setAttachment("a", "a2");
    skeleton.updateTransfroms();
    EXPECT_EQ(order(), "a2bc");
    skeleton.setAttachment("a", "");
    skeleton.updateTransfroms();
    EXPECT_EQ(order(), "bc");
}
