/*
 * Holds parts in one group on the stage and takes them through their phases in the order in which
 * they were added. Add the parts first, then call start, then run, since each phase covers just
 * the parts listed at that moment. Marbles reported as scored gather in arrived.
 */
#pragma once

#include "app/ui/scene_build/records/materials.h"
#include "app/ui/scene_build/scripts/base.h"
#include "platform/program/loop.h"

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
        // No machine is named here; the part first receives this one in start.
        auto part = app::parts::createPart(record, {});
        if (!part) return nullptr;
        machineGroup->insert(part);
        part->fromData(record);
        part->createDetector();
        parts.push_back(part);
        return part;
    }
    app::parts::Base* addAt(platform::Point place, app::PartRecord record) {
        // A record without a transform gets a default pose; otherwise all but x and y is kept.
        if (!record.transform) record.transform = lib::Pose();
        record.transform->x = place.x;
        record.transform->y = place.y;
        return add(record);
    }
    app::parts::Base* add(const char* script, const char* level, const char* material, const lib::Pose& pose) {
        app::PartRecord record;
        record.script = script;
        record.name = std::string("assets/levels/export/") + level + ".json";
        record.materialName = material;
        // A material without a preset leaves the params unset.
        if (auto* preset = app::matsDictionary(material)) record.params = preset->params;
        record.transform = pose;
        return add(record);
    }

    void start() {
        for (auto* part : parts) part->start(*this);
        double order = 0;
        // Numbers run 1, 2, 3 in the order of adding.
        for (auto* part : parts) part->setOrder(++order);
        for (auto* part : parts) part->onBeforeCreate(*this);
        for (auto* part : parts) part->onBeforeCreateJoint(*this);
        for (auto* part : parts) part->create(*this);
        isRunning = true;
    }
    void stop() {
        for (auto* part : parts) part->stop();
        isRunning = false;
    }
    void run(double seconds) {
        // Sixty ticks a second, rounded up: 0.5 gives 30 ticks, and 0.01 gives 0.6, which is still
        // one.
        for (int i = 0; i < seconds * 60; ++i) {
            platform::loop().tick();
            // The loop ticks even when the machine is stopped, but the parts do not. The comma
            // keeps followBodies under the same condition as tick.
            for (auto* part : parts)
                if (isRunning) part->tick(platform::tickMs), part->followBodies();
        }
    }

    platform::Ref<platform::Group> machineGroup;
    std::vector<app::parts::Base*> parts, arrived;
    bool isRunning = false;
};
