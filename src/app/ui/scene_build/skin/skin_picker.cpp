#include "app/ui/scene_build/skin/skin_picker.h"

namespace app {

namespace {

constexpr char pinLevel[] = "skin-pin.json";

}  // namespace

void SkinPicker::initialize(const std::vector<PartRecord>& rows) {
    PartRecord pin;
    pin.script = "skin_pin";
    pin.name = std::string("assets/levels/export/connectors/") + pinLevel;
    std::vector<PartRecord> all{customCutRow(), pin};
    all.insert(all.end(), rows.begin(), rows.end());
    BeamPicker::initialize(all);
}

}  // namespace app
