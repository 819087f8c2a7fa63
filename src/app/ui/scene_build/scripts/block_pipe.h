#pragma once

#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts {

// Closes a pipe. The first thing with the right trigger filter opens it, and it stays open until the run ends.
class BlockPipe : public Beam {
public:
    BlockPipe() : Beam(shapes::blockPipe) {}
    void start(IMachine& machine) override;
    void stop(bool noDetector = false) override;

protected:
    void setPhysicProperties() override {}  // its material is only seen

    bool onFilterCheck(const platform::DisplayObject& other) const;
    virtual void preCollision(platform::PreCollisionEvent& event);
    void open();
};

}  // namespace app::parts
