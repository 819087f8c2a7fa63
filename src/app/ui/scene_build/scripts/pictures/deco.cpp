/*
 * Shows a sticker's picture in place of its view and sticks its one end when the machine is
 * created; initialize() has to come first, since it fills the picture the other methods read.
 */
#include "app/ui/scene_build/scripts/pictures/deco.h"

#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {

void Deco::initialize(const PartRecord& info, const PartOptions& given) {
    Base::initialize(info, given);
    need<platform::DisplayObject>(sprite("view"), "view");
    picture.emplace(*sprite("view"), params().texture());
    body = picture->shown.get();
    resizing = Resizing::even;
    // A picture 100 wide gets the limits 25 and 300.
    resizeAxis.limitWidth = body->width() / 4;
    resizeAxis.limitMaxWidth = body->width() * 3;
    addEnd(this, body);
}

void Deco::start(IMachine& machine) {
    picture->prepareBody(getContentWH());
    Connector::start(machine);
}

void Deco::create(IMachine& machine) {
    Connector::create(machine);
    stickEnd(machine, 0);
}

}  // namespace app::parts
