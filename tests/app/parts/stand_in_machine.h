#pragma once

#include <gtest/gtest.h>

#include "app/lib/image.h"
#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/shader.h"
#include "lib/physics/init_setting.h"
#include "lib/ui/image_maker.h"
#include "platform/files.h"
#include "platform/loop.h"
#include "support/folders.h"

// Runs parts without a bench: everything that they tell the machine is noted.
class StandInMachine : public app::IMachine {
public:
    StandInMachine() { machineGroup = platform::stage()->add<platform::Group>(); }
    ~StandInMachine() override { machineGroup->removeSelf(); }

    const std::vector<app::parts::Base*>& list() const override { return parts; }
    platform::Group* group() const override { return machineGroup.get(); }
    platform::Group* tracerGroup() const override { return machineGroup.get(); }
    void updateScoreboard(app::parts::Base* marble) override { arrived.push_back(marble); }

    app::parts::Base* add(const app::PartRecord& record) {
        auto part = app::parts::createPart(record, {.machine = this});
        if (!part) return nullptr;
        machineGroup->insert(part);
        part->fromData(record);
        part->createDetector();
        parts.push_back(part);
        return part;
    }
    app::parts::Base* add(const char* script, const char* level, const char* material, const lib::Pose& pose) {
        app::PartRecord record;
        record.script = script;
        record.name = std::string("assets/levels/export/") + level + ".json";
        record.materialName = material;
        if (auto* preset = app::matsDictionary(material)) record.params = preset->params;
        record.transform = pose;
        return add(record);
    }

    void start() {
        for (auto* part : parts) part->start(*this);
        double order = 0;
        for (auto* part : parts) part->setOrder(++order);
        for (auto* part : parts) part->onBeforeCreate(*this);
        for (auto* part : parts) part->onBeforeCreateJoint(*this);
        for (auto* part : parts) part->create(*this);
    }
    void stop() {
        for (auto* part : parts) part->stop();
    }
    void run(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) platform::loop().tick();
    }

    platform::Ref<platform::Group> machineGroup;
    std::vector<app::parts::Base*> parts, arrived;
};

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
