#pragma once

#include "app/ui/scene_build/scripts/pins/loose_joint.h"

namespace app::parts {

// Makes one piece of the two topmost parts under it, or holds the only one still.
class ArmJoint : public LooseJoint {
public:
    void onBeforeCreateJoint(IMachine& machine) override;
    void create(IMachine& machine) override;
    void changeTheme(const Theme& theme) override;
    void stop(bool noDetector = false) override;

protected:
    platform::Ref<platform::Joint> createJoint(platform::DisplayObject* a, platform::DisplayObject* b,
                                               platform::Point at) override;

private:
    std::vector<platform::DisplayObject*> physicHits;  // during a run: found before anything is joined
};

}  // namespace app::parts
