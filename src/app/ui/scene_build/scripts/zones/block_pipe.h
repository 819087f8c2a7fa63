#pragma once

#include "app/ui/scene_build/scripts/shapes/shapes.h"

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

    IMachine* mgr = nullptr;  // during a run
};

// Swallows the marble that opens it.
class KillerPipe : public BlockPipe {
protected:
    void preCollision(platform::PreCollisionEvent& event) override;
};

// Holds back what has the right trigger filter, and nothing else.
class SelectorPipe : public BlockPipe {
protected:
    void preCollision(platform::PreCollisionEvent& event) override;
};

}  // namespace app::parts
