#pragma once

#include "app/ui/scene_build/scripts/contact_zone.h"
#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts {

// Takes marbles in: they vanish here and appear on the score board.
class Goal : public MarbleZone {
public:
    Goal(Base& part, platform::DisplayObject* body) : MarbleZone(part, body) {}
    void create(IMachine& machine) override { this->machine = &machine; }

protected:
    void onCollisionBegan(platform::DisplayObject& other, Base& marble) override;

private:
    IMachine* machine = nullptr;
};

class DestinationSet : public Rect {
protected:
    std::unique_ptr<FunctionalCollision> createFunctionalCollision() override;
};

}  // namespace app::parts
