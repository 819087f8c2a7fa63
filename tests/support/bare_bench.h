#pragma once

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/materials.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/shader.h"
#include "platform/display/shapes.h"
#include "platform/files/files.h"
#include "support/folders.h"

// A bench with nothing on it but a machine: no bars, no walls, no sounds, and tools only when asked for.
class BareBench : public app::IWorkBench {
public:
    explicit BareBench(bool withTools = false) {
        platform::files::setFolder(platform::Folder::resource, resourceFolder);
        lib::defineEffects();
        platform::physics().start();
        world = platform::stage()->add<platform::Group>();
        machineGroup = world->add<platform::Group>();
        if (withTools) tools = platform::stage()->add<platform::Group>();
        origin = world->add<platform::Rect>(8, 8);
        platform::physics().addBody(origin, platform::BodyType::fixed, {platform::Fixture{.isSensor = true}});
    }
    ~BareBench() override {
        world->removeSelf();
        if (tools) tools->removeSelf();
        platform::physics().removeEverything();
        platform::physics().pause();
    }
    platform::Group* workGroup() const override { return world; }
    platform::Group* playerGroup() const override { return machineGroup; }
    platform::Group* toolGroup() const override { return tools; }
    platform::DisplayObject* worldOrigin() const override { return origin; }
    void resetWorkGroup(const lib::Pose& view) override { view.applyTo(*world); }
    std::vector<app::parts::Base*> worldResetWalls() const override { return walls; }

    std::vector<app::parts::Base*> walls;  // left, right, top and bottom; none unless a test puts them there

private:
    platform::Ref<platform::Group> world, machineGroup, tools;
    platform::Ref<platform::Rect> origin;
};

// Records as saved machines have them.
inline app::PartRecord partRecord(const std::string& script, const std::string& level, lib::Pose pose,
                                  const std::string& material = "") {
    app::PartRecord record;
    record.script = script;
    record.name = "assets/levels/export/" + level + ".json";
    record.materialName = material;
    if (const app::MaterialPreset* preset = app::matsDictionary(material)) record.params = preset->params;
    record.transform = pose;
    return record;
}
// The size is that of the level's rectangle (256 by 256) times the pose's scale.
inline app::PartRecord beam(double x, double y, double width, double height, const std::string& material = "wood") {
    return partRecord("rect", "beams/1-rect", {x, y, 0, width / 256, height / 256}, material);
}
inline app::PartRecord pin(double x, double y) { return partRecord("loose_joint", "connectors/pin", {x, y}); }
inline app::PartRecord arm(double x, double y) { return partRecord("arm_joint", "connectors/arm", {x, y}); }
