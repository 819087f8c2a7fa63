#include "app/ui/scene_build/scripts/creatures/two_modes.h"

#include "platform/files/files.h"

namespace app::parts {

void TwoModes::initialize(const PartRecord& info, const PartOptions& options) {
    PartRecord shown = info;
    const std::string icon = info.name.substr(0, info.name.rfind(".json")) + "-icon.json";
    if (options.isIconMode && platform::files::exists(icon, platform::Folder::resource)) shown.name = icon;
    Base::initialize(shown, options);
    initializeInfo = info;
}

}  // namespace app::parts
