#pragma once

#include "app/ui/scene_build/scripts/pins/loose_joint.h"

namespace lib {
class TrailRenderer;
}

namespace app::parts {

// A pin that joins nothing: it rides on the topmost body under it.
class RidingPin : public LooseJoint {
public:
    bool touchContains(double x, double y) const override;  // as large as when it lies loose
    void create(IMachine& machine) override;

protected:
    virtual void onRide(IMachine& machine, platform::DisplayObject& body) {}
};

// Lets fingers drag its part while the machine runs.
class TouchJoint : public RidingPin {
protected:
    void onRide(IMachine& machine, platform::DisplayObject& body) override;
};

// Leaves a white ribbon behind its part.
class Tracer : public RidingPin {
public:
    Tracer();
    void create(IMachine& machine) override;

protected:
    ~Tracer() override;
    void onBeforeStop() override;
    void onRemove() override;

private:
    std::unique_ptr<lib::TrailRenderer> trailRenderer;  // during a run
};

}  // namespace app::parts
