#pragma once

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/ui/scenes.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"
#include "lib/system/settings.h"
#include "lib/ui/image_maker.h"
#include "support/finger.h"
#include "support/folders.h"
#include "support/test_folders.h"

// The game with all its screens and empty folders of its own. A test opens the screen that it needs.
class GameTest : public testing::Test {
protected:
    GameTest() {
        EXPECT_TRUE(platform::loop().start(folders.settings(resourceFolder))) << "without pictures there is no sound either";
        lib::screen::measure();
        lib::defineEffects();
        lib::settings().saveKey = "a key for tests";
        lib::imageMaker() = app::image::newImageRect;
        app::defineScenes();
    }
    ~GameTest() override {
        app::image::clearCachedTexture();  // the next game draws anew
        platform::loop().end();
        lib::imageMaker() = imagesBefore;
    }

    // What is seen under this name, from the back to the front.
    static std::vector<platform::DisplayObject*> things(const std::string& name,
                                                        platform::Group* in = platform::stage()) {
        std::vector<platform::DisplayObject*> found;
        for (int i = 0; i < in->numChildren(); ++i) {
            platform::DisplayObject* child = in->child(i);
            if (!child->isVisible()) continue;
            if (child->name == name) found.push_back(child);
            if (auto* group = dynamic_cast<platform::Group*>(child))
                for (platform::DisplayObject* each : things(name, group)) found.push_back(each);
        }
        return found;
    }
    void tap(const std::string& name, std::size_t number = 1) {
        auto found = things(name);
        ASSERT_GE(found.size(), number) << name;
        platform::Point at = found[number - 1]->contentBounds().centre();
        finger.down(at.x, at.y);
        ticks(2);
        finger.up();
        ticks(25);  // sheets close and pages slide
    }

    TestFolders folders;
    Finger finger;

private:
    std::function<platform::Ref<platform::Rect>(const std::string& path)> imagesBefore = lib::imageMaker();
};
