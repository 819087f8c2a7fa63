/*
 * Runs parts on the real stage and the shared physics, driven tick by tick from a test. Parts go
 * in through add, start takes them all through their phases, run plays the loop, and stop takes
 * joints, water and parts down again. What the parts report through the app::IMachine overrides
 * gathers in public lists and a counter for the test to read.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/i_machine.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/scripts/drawing_order.h"
#include "lib/graphics/shader.h"
#include "platform/files.h"
#include "platform/loop.h"
#include "platform/particles.h"
#include "support/folders.h"

// A machine without a bench: it holds parts, runs them, and remembers what they report.
class SmallMachine : public app::IMachine {
public:
    using Base = app::parts::Base;

    SmallMachine() {
        platform::files::setFolder(platform::Folder::resource, resourceFolder);
        lib::defineEffects();
        world = platform::stage()->add<platform::Group>();
        parts = world->add<platform::Group>();
        platform::physics().start();
    }
    // Physics is reached through one global function, so it is emptied here; bodies left behind
    // would still be there for the next machine.
    ~SmallMachine() override {
        if (isRunning) stop();
        world->removeSelf();
        platform::physics().removeEverything();
        platform::physics().pause();
    }

    // The record comes by value, so replaceParams changes only this copy. When createPart yields
    // nothing, the machine stays as it was.
    Base* add(app::PartRecord record) {
        app::catalogue().replaceParams(record);
        platform::Ref<Base> part = app::parts::createPart(record, {.machine = this});
        if (!part) return nullptr;
        parts->insert(part);
        if (record.transform) part->fromData(record);
        // Only a bare pointer is kept, and the local Ref ends with this method, so a part has to
        // stay in the group for as long as it is listed.
        members.push_back(part);
        updateOrder();
        if (part->isConnector) part->checkPin(*this);
        if (!isRunning) part->createDetector();
        return part;
    }
    // A part of a material, built from assets/levels/export/beams/<level>.json.
    Base* add(const std::string& script, const std::string& level, const std::string& material, lib::Pose pose,
              const platform::Json& params = nullptr) {
        app::PartRecord record;
        record.script = script;
        record.name = "assets/levels/export/beams/" + level + ".json";
        record.materialName = material;
        record.transform = pose;
        // Null leaves the record without params, which is not the same as giving it empty ones.
        if (!params.is_null()) record.params = app::PartParams(params);
        return add(record);
    }
    Base* addMarble(double x, double y) {
        // The first marble of the catalogue supplies all but the place. Its transform is used
        // unasked, so that entry must have one.
        app::PartRecord record = app::catalogue().list("marbles").at(0);
        record.transform->x = x;
        record.transform->y = y;
        return add(record);
    }

    void start() {
        isRunning = true;
        // Made before any part starts, because parts reach it through particleSystem().
        water = world->add<platform::ParticleSystem>(platform::ParticleOptions{"assets/images/particles/particle.png", 8, 12, 1});
        for (Base* part : members) {
            part->recordTransform();
            part->start(*this);
            if (part->traits().isBall) balls.push_back(part);
            if (part->isEater) part->listen<app::parts::EatCompleteEvent>(this, [this] { ++numFull; });
        }
        updateOrder();
        // Each phase ends for all parts before the next begins, so a part in create can count on
        // the others having passed onBeforeCreateJoint.
        for (Base* part : members) part->onBeforeCreate(*this);
        for (Base* part : members) part->onBeforeCreateJoint(*this);
        for (Base* part : members) {
            part->create(*this);
            if (part->isParticle) part->createParticleGroup(*this);
        }
    }
    void run(int ticks) {
        while (ticks-- > 0) platform::loop().tick();
    }
    // Needs an earlier start, which makes the water removed here. The lists arrived and lost and
    // the count numFull stay, so a second run adds to them.
    void stop() {
        isRunning = false;
        for (auto& joint : joints) joint->removeSelf();
        joints.clear();
        balls.clear();
        water->removeSelf();
        for (Base* part : members) part->stop();
    }

    std::vector<Base*> balls, arrived, lost;
    int numFull = 0;
    platform::Ref<platform::Group> world, parts;

    // ---- What parts ask ----
    const std::vector<Base*>& list() const override { return members; }
    void updateOrder() override { app::parts::keepDrawingOrder(*parts); }
    platform::Group* group() const override { return parts; }
    platform::Group* workGroup() const override { return world; }
    platform::ParticleSystem* particleSystem() const override { return water; }
    void addJoint(platform::Ref<platform::Joint> joint, Base*) override { joints.push_back(joint); }
    void addBall(Base* marble) override { balls.push_back(marble); }
    void updateScoreboard(Base* marble) override { arrived.push_back(marble); }
    void updateFailboard(Base* marble, platform::DisplayObject*, lib::TimerManager*) override { lost.push_back(marble); }

private:
    std::vector<Base*> members;
    std::vector<platform::Ref<platform::Joint>> joints;
    platform::Ref<platform::ParticleSystem> water;
    bool isRunning = false;
};
