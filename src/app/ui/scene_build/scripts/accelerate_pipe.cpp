#include "app/ui/scene_build/scripts/accelerate_pipe.h"

#include "lib/polygon/pairkit.h"

namespace app::parts {

using platform::DisplayObject;
using platform::Fixture;
using platform::Point;

namespace {

constexpr double inset = 10;              // a thing is well inside before it is noticed
constexpr double impulse = 300.0 / 160;  // a marble becomes faster by some 2400 units a second

class Booster : public PipeZone {
public:
    using PipeZone::PipeZone;

protected:
    void onCollisionBegan(DisplayObject& other, Base&) override {
        const Point way = lib::pairkit::normalize(other.body()->linearVelocity()), at = other.body()->massCentre();
        other.body()->applyLinearImpulse(impulse * way.x, impulse * way.y, at.x, at.y);
    }
};

}  // namespace

std::vector<Fixture> AcceleratePipe::onCreateFixtures(const Fixture& material) const {
    const ShapeSize size = shapeSize();
    Fixture sensor = material;
    sensor.isSensor = true;
    sensor.box = {0, 0, size.width / 2 - inset, size.height / 2 - inset};
    return {sensor};
}

std::unique_ptr<FunctionalCollision> AcceleratePipe::createFunctionalCollision(IMachine&) {
    return std::make_unique<Booster>(*this);
}

}  // namespace app::parts
