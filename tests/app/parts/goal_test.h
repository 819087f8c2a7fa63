#pragma once

#include "app/ui/scene_build/records/elements_list.h"
#include "support/machine_test.h"

// Notes what parts report instead of showing it on boards.
class ReportingMachine : public app::MachineManager {
public:
    using MachineManager::MachineManager;
    void updateScoreboard(app::parts::Base* marble) override { arrived.push_back(marble); }
    void updateFailboard(app::parts::Base* marble, platform::DisplayObject*, lib::TimerManager*) override {
        lost.push_back(marble);
    }
    std::vector<app::parts::Base*> arrived, lost;
};

class GoalTest : public testing::Test {
protected:
    using Base = app::parts::Base;

    GoalTest() {
        machine.initialize();
        machine.listen<app::MissionCompleteEvent>(this, [this] { ++numFed; });
    }
    ~GoalTest() override { machine.clearSelf(); }

    Base* add(app::PartRecord record) {
        app::catalogue().replaceParams(record);
        Base* part = machine.makePart(record);
        if (part) machine.checkPin(part);
        return part;
    }
    Base* add(const std::string& script, const std::string& level, const std::string& material, lib::Pose pose,
              const platform::Json& params = nullptr) {
        app::PartRecord record = partRecord(script, "beams/" + level, pose, material);
        if (params.is_object())
            for (const auto& [key, value] : params.items()) record.params.set(key.c_str(), value);
        return add(record);
    }
    Base* addMarble(double x, double y) {
        app::PartRecord record = app::catalogue().list("marbles").at(0);
        record.transform->x = x;
        record.transform->y = y;
        return add(record);
    }
    static void run(int ticks) {
        while (ticks-- > 0) platform::loop().tick();
    }

    BareBench bench;
    ReportingMachine machine{bench};
    int numFed = 0;  // missions completed by something that eats
};
