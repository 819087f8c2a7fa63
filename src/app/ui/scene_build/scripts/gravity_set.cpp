#include "app/ui/scene_build/scripts/gravity_set.h"

#include "app/ui/scene_build/scripts/contact_zone.h"

namespace app::parts {
namespace {

using platform::DisplayObject;
using platform::FrameEvent;

// In how many fields a thing is: its own weight returns when it has left them all.
ContactCounts& fieldCounts() {
    static ContactCounts counts;
    return counts;
}

class Field : public ContactZone {
public:
    explicit Field(Base& part) : ContactZone(part) {
        startListening();
        platform::programEvents().listen<FrameEvent>(this, [this] {
            inside.forEach([this](DisplayObject* other, int count) {
                if (count > 0 && fieldCounts().count(other) > 0) lift(*other);
            });
        });
    }
    ~Field() override {
        platform::programEvents().unlisten<FrameEvent>(this);
        inside.forEach([](DisplayObject* other, int) { fieldCounts().set(other, 0); });
    }

protected:
    void onCollisionBegan(DisplayObject& other, Base&) override {
        lift(other);
        fieldCounts().set(&other, fieldCounts().count(&other) + 1);
    }
    void onCollisionEnded(DisplayObject& other) override {
        fieldCounts().set(&other, fieldCounts().count(&other) - 1);
        if (fieldCounts().count(&other) == 0 && other.body()) other.body()->setGravityScale(1);
    }

private:
    // As heavy as the world makes it, but towards where the arrows point.
    void lift(DisplayObject& other) {
        platform::Body* moved = other.body();
        if (!moved || moved->mass() <= 0) return;
        const double angle = (body->rotation() - 90) * M_PI / 180, force = 9.8 * moved->mass();
        const platform::Point centre = moved->massCentre();
        moved->setGravityScale(0);
        moved->applyForce(force * std::cos(angle), force * std::sin(angle), centre.x, centre.y);
    }
};

}  // namespace

void GravitySet::initialize(const PartRecord& info, const PartOptions& options) {
    Rect::initialize(info, options);
    isBeam = false;
}

void GravitySet::onChangeTheme(const PartParams& preset) {
    if (auto color = preset.color()) surface->setFillColor(*color);
}

std::unique_ptr<FunctionalCollision> GravitySet::createFunctionalCollision(IMachine& machine) {
    return std::make_unique<Field>(*this);
}

}  // namespace app::parts
