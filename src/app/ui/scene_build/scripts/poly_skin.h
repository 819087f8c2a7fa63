#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app {
class CustomGroup;
}

namespace app::parts {

// A picture of cut pieces of paper, laid over the machine. Its record carries the pieces as "skinData".
class PolySkin : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void start(IMachine& machine) override;
    void onSystemResume() override;
    platform::Point getWH() const override;
    bool contains(double x, double y) const override;
    bool touchContains(double x, double y) const override { return contains(x, y); }

protected:
    std::vector<platform::Fixture> onCreateDetectorPhysics() override { return {box()}; }

private:
    platform::Fixture box() const;  // at its size on the machine
    CustomGroup* picture = nullptr;
    platform::Point size;  // of the pieces together
};

}  // namespace app::parts
