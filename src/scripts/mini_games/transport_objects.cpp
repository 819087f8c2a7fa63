#include "scripts/mini_games/transport_objects.h"

#include "scripts/helper.h"

namespace scripts {

using platform::Ref;

void TransportObjects::init(const MiniGameParts& parts) {
    std::vector<Ref<platform::DisplayObject>> cargo;
    for (const Ref<LevelObject>& object : parts.objects) {
        if (!attribute(*object, "ext_id").isText("object")) continue;
        runAction(context(), "draggable", object);
        cargo.push_back(object->view);
    }
    SIG_DEFAULT = "start_transport_objects";
    Ref<LevelObject> truckTail = gameObject(parts, "truck_tail");
    if (!truckTail) return;
    sigRegisterOnce(SIG_DEFAULT, [=, this](const Properties&) { departure.start(*truckTail, -800, cargo); });
}

}  // namespace scripts
