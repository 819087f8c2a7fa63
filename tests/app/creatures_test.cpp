#include <gtest/gtest.h>

#include "app/lib/skel_helper/skel_animation.h"
#include "platform/files/files.h"
#include "support/folders.h"

using app::SkelAnimation;
using platform::Ref;

namespace {

struct Creature {
    const char* name;
    std::vector<std::string> always;  // looping, on tracks 0 and up
};

class Creatures : public testing::TestWithParam<Creature> {
protected:
    void SetUp() override {
        platform::files::setFolder(platform::Folder::resource, resourceFolder);
        creature = SkelAnimation::create(GetParam().name);
        int track = GetParam().always.size() == 1 ? 1 : 0;
        for (auto& animation : GetParam().always) creature->play(track++, animation, {.loop = true});
    }
    std::vector<double> opacities() {
        std::vector<double> all;
        for (auto& slot : creature->skeleton->slots) all.push_back(slot.color.a);
        return all;
    }

    Ref<SkelAnimation> creature;
};

}  // namespace

// The game may end a meal at any moment, and then only what always plays can bring the face back.
TEST_P(Creatures, LookHungryAgainWhenAMealIsCutShort) {
    creature->updateNow(100);
    auto hungry = opacities();
    if (creature->findAnimation("eating")) {
        creature->play(2, "eating", {});
        for (int i = 0; i < 10; ++i) creature->updateNow(60);
        creature->clearTrack(2);
    }
    creature->updateNow(100);
    EXPECT_EQ(opacities(), hungry);
}

INSTANTIATE_TEST_SUITE_P(All, Creatures,
                         testing::Values(Creature{"monster_circle", {"normal", "anim_blink"}},
                                         Creature{"monster_rect", {"normal", "anim_blink"}},
                                         Creature{"monster_trap", {"anim_blink"}},
                                         Creature{"monster_bomb", {"anim_blink"}}, Creature{"help", {"animation"}},
                                         Creature{"help_phone", {"animation"}}),
                         [](auto& info) { return std::string(info.param.name); });
