#include <gtest/gtest.h>

#include "app/lib/skel_helper/skel_animation.h"
#include "platform/drawing/texture.h"
#include "platform/files/files.h"
#include "platform/program/loop.h"
#include "support/folders.h"

using app::SkelAnimation;
using platform::Ref;

namespace {

// Where every image of the character stands and how well it is seen.
std::vector<double> lookOf(const Ref<SkelAnimation>& node) {
    std::vector<double> look;
    platform::Group* group = node->getSkelGroup();
    for (int i = 0; i < group->numChildren(); ++i) {
        auto& image = *group->child(i);
        look.insert(look.end(),
                    {image.x(), image.y(), image.rotation(), image.xScale(), image.yScale(), image.alpha()});
    }
    return look;
}

Ref<SkelAnimation> show(const std::string& name) {
    auto node = SkelAnimation::create(name);
    platform::stage()->insert(node);
    node->translate(0, 0);
    if (node->findAnimation("normal")) node->play(0, "normal", {.loop = true});
    node->play(1, "anim_blink", {.loop = true});
    return node;
}

}  // namespace

// The characters of the game, as its parts use them: one eats while another one does not, and afterwards nothing tells
// them apart.
TEST(SkelCharacters, EatOnTopOfEverythingElseAndComeToRest) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    for (const char* name : {"monster_circle", "monster_rect", "monster_trap"}) {
        auto eater = show(name), other = show(name);
        EXPECT_GT(eater->contentWidth(), 50) << name;
        EXPECT_NEAR(eater->contentBounds().centre().x, 0, 1e-6) << name;
        int meals = 0, differing = 0;
        platform::loop().tick();
        eater->play(2, "eating", {.onComplete = [&](auto&) {
            ++meals;
            eater->clearTrack(2);
        }});
        for (int i = 0; i < 200; ++i) {
            platform::loop().tick();
            differing += lookOf(eater) != lookOf(other);
        }
        EXPECT_EQ(meals, 1) << name;
        EXPECT_GT(differing, 30) << name;
        EXPECT_EQ(lookOf(eater), lookOf(other)) << name;
        platform::stage()->removeChildren();
    }
}

// A skeleton drawn with images and one drawn with meshes show the same.
TEST(SkelCharacters, LookTheSameInBothModes) {
    platform::Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = resourceFolder;
    ASSERT_TRUE(platform::loop().start(settings));
    auto picture = [](const std::string& name, lib::skeleton::SkeletonMode mode) {
        auto node = SkelAnimation::create(name, {.skeletonMode = mode});
        platform::stage()->insert(node);
        node->play(0, "eating");
        node->updateNow(400);
        auto drawn = platform::capture(node, {.area = {-200, -200, 200, 200}});
        node->removeSelf();
        return platform::readPixels(drawn);
    };
    for (const char* name : {"monster_circle", "monster_rect", "monster_trap"}) {
        auto images = picture(name, lib::skeleton::SkeletonMode::normal);
        auto meshes = picture(name, lib::skeleton::SkeletonMode::seperatedMesh);
        ASSERT_EQ(images.size(), meshes.size());
        double difference = 0, light = 0;
        for (std::size_t i = 0; i < images.size(); ++i) {
            difference += std::abs(images[i] - meshes[i]);
            light += images[i];
        }
        EXPECT_GT(light, 0) << name;
        EXPECT_LT(difference, 0.01 * light) << name;
    }
    platform::loop().end();
}
