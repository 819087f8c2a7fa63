#pragma once

#include "app/ui/scene_build/scripts/shapes/beam.h"

namespace lib {
class TrailRenderer;
}

namespace app::parts {

// A marble: one frame of a sheet, cut to a disc. Made without a sheet it is a ball of its material, and no marble.
class Ball : public Beam {
public:
    Ball();
    void initialize(const PartRecord& info, const PartOptions& options) override;

    ToolMode getToolModeInfo() const override { return {.isGridMode = isMarble}; }
    void updateMaterialInfo(const PartRecord& row, const std::optional<platform::Color>& tint) override;
    void onChangeTheme(const PartParams& preset) override;
    void createFracturedEffect(lib::TimerManager&, platform::DisplayObject*) override { setVisible(false); }

    void start(IMachine& machine) override;
    void create(IMachine& machine) override;
    void stop(bool noDetector = false) override;

    // ---- During a run ----

    const lib::Pose& getResetTransform() const { return resetTransform; }  // where its body was at the start of the run

    void stopTrail();
    void restartTrail();  // after a jump: the ribbon does not reach across
    // A line that fades, from one point of the machine to the other. A marble that leaves a ribbon has none.
    void createTrailRenderer(const std::string& color, platform::Point from, platform::Point to, double timeStep = 8,
                             double spacing = 64);
    lib::TrailRenderer* getTrailRenderer() const { return trailRenderer.get(); }  // nullptr before it leaves one

    // The glow that is seen while the marble travels inside a teleporter. Hidden at first; nullptr without a machine.
    platform::DisplayObject* createTeleportEffect();
    void clearTeleportEffect();

protected:
    ~Ball() override;
    void onRemove() override;
    void onSetShaderEffect(const std::string& texture) override;
    void setShaderParams(platform::Effect& effect) override;

private:
    void fillWithFrame(const PartParams::SheetInfo& info);

    IMachine* mgr = nullptr;  // during a run
    platform::Frame frame;    // of the sheet
    PartParams::OutlineWidth outlineWidth;
    std::string trailColor;  // "" = leaves no ribbon
    std::unique_ptr<lib::TrailRenderer> trailRenderer;
    platform::Ref<platform::DisplayObject> teleportEffectObj;
    lib::Pose resetTransform;
};

}  // namespace app::parts
