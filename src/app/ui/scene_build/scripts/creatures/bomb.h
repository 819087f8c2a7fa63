#pragma once

#include "app/ui/scene_build/scripts/base.h"
#include "lib/system/transition_manager.h"

namespace app::parts {

// Goes off when a beam or chain of its own material touches it, and takes that with it. Also the base of other bombs
// and of traps.
class Bomb : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    bool touchContains(double x, double y) const override { return contains(x, y); }
    void updateMaterialInfo(const PartRecord& row, const std::optional<platform::Color>& tint) override;
    void onChangeTheme(const PartParams& preset) override { onSetShaderFill(preset); }

    void start(IMachine& machine) override;
    void onBeforeCreate(IMachine& machine) override;  // whatever may break breaks without a hitch
    void stop(bool noDetector = false) override;

protected:
    virtual void onInit();
    void setPhysicProperties() override;
    virtual void onAddCollisionListener();
    virtual void onRemoveCollisionListener();
    virtual void collision(const platform::CollisionEvent& event);

    bool onFilterCheck(const Base& part) const;  // by kind and material
    void explode();                              // vanishes behind a white ring

    IMachine* mgr = nullptr;  // during a run
    lib::TransitionManager transMgr;

private:
    void onSetShaderFill(const PartParams& material);

    std::vector<platform::Ref<platform::DisplayObject>> explosionEffectList;
};

// A ring that grows and fades. x, y: in the group.
platform::Ref<platform::DisplayObject> createRingExplosion(lib::TransitionManager& transitions, platform::Group& group,
                                                           platform::Color color, double x, double y);

}  // namespace app::parts
