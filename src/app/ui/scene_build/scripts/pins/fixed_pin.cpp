#include "app/ui/scene_build/scripts/pins/fixed_pin.h"

namespace app::parts {

void FixedPin::start(IMachine& machine) {
    Base::start(machine);
    view->setVisible(false);
    body->setVisible(false);
}

}  // namespace app::parts
