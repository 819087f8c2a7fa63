#pragma once

#include <gtest/gtest.h>

#include "app/lib/image.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/shader.h"
#include "lib/physics/init_setting.h"
#include "lib/ui/image_maker.h"
#include "platform/files/files.h"
#include "support/folders.h"
#include "support/stand_in_machine.h"

class Parts : public testing::Test {
protected:
    void SetUp() override {
        platform::files::setFolder(platform::Folder::resource, resourceFolder);
        lib::defineEffects();
        makerBefore = std::exchange(lib::imageMaker(), app::image::newImageRect);
        lib::initSetting();
        machine = std::make_unique<StandInMachine>();
    }
    void TearDown() override {
        machine.reset();
        platform::physics().removeEverything();
        lib::imageMaker() = makerBefore;
    }

    std::unique_ptr<StandInMachine> machine;
    std::function<platform::Ref<platform::Rect>(const std::string&)> makerBefore;
};
