#pragma once

#include "app/ui/scene_build/scripts/shapes/rect.h"
#include "app/ui/scene_build/scripts/zones/contact_zone.h"

namespace app::parts {

// Sends marbles back to where they started: every one, or only the first of a run.
class Reset : public MarbleZone {
public:
    Reset(Base& part, IMachine& machine);
    ~Reset() override;

protected:
    void onCollisionBegan(platform::DisplayObject& other, Base& marble) override;

private:
    const bool worksOnce;
};

class ResetSet : public Rect {
protected:
    std::unique_ptr<FunctionalCollision> createFunctionalCollision(IMachine& machine) override;
};

}  // namespace app::parts
