#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// A belt that brings its wheels and its motor: all of it comes from its level file. It carries whatever touches it
// sideways, as fast as its first wheel turns.
class ConveyorBelt : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    platform::Point getWH() const override;
    void start(IMachine& machine) override;
    void stop(bool noDetector = false) override;

private:
    double surfaceSpeed() const;
    platform::DisplayObject *belt = nullptr, *gear1 = nullptr, *gear2 = nullptr;
};

}  // namespace app::parts
