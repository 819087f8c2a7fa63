#pragma once

#include "app/ui/scene_build/boards/marble_board.h"
#include "app/ui/scene_build/machine/machine_run.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "support/machine_test.h"

// A board that only notes whose turn it was.
class Notes : public app::MarbleBoard {
public:
    Notes(app::MachineManager& mgr, std::vector<app::parts::Base*>& marbles)
        : MarbleBoard(mgr, mgr.group()), marbles(marbles) {}
    void update(app::parts::Base* marble, platform::DisplayObject*) override { marbles.push_back(marble); }

private:
    std::vector<app::parts::Base*>& marbles;
};

class ReportingMachine : public app::MachineManager {
public:
    using MachineManager::MachineManager;
    std::vector<app::parts::Base*> arrived, lost;

protected:
    void createScoreboard() override {
        scoreboard = platform::make<Notes>(*this, arrived);
        failboard = platform::make<Notes>(*this, lost);
    }
};

class GoalTest : public testing::Test {
protected:
    using Base = app::parts::Base;

    GoalTest() {
        machine.initialize();
        machine.listen<app::MissionCompleteEvent>(
            this, [this](app::MissionCompleteEvent& event) { numFed += event.marblesGroup == nullptr; });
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
