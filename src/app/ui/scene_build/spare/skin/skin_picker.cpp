#include "app/ui/scene_build/spare/skin/skin_picker.h"

namespace app {

void SkinPicker::initialize(const std::vector<PartRecord>& rows) {
    PartRecord pin;
    pin.script = "skin_pin";
    pin.name = "assets/levels/export/connectors/skin-pin.json";
    std::vector<PartRecord> all{customCutRow(), pin};
    all.insert(all.end(), rows.begin(), rows.end());
    BeamPicker::initialize(all);
}

}  // namespace app
