#include "app/ui/status/entry_select.h"

namespace app::entry_select {

platform::Ref<EntryPopup> create(MyScene& scene, Options options) {
    const std::string folder = "/scene/select/entry_select";
    EntryPopup::Options popup{.folder = folder, .narrower = 200, .dimming = 0.75};
    popup.choices = {{"learn", folder + "/learn.png", std::move(options.onTutorial1)},
                     {"copy", folder + "/copy.png", std::move(options.onTutorial2), options.isFreeModeEnabled}};
    popup.onCancel = std::move(options.onCancel);
    return platform::make<EntryPopup>(scene, popup);
}

}  // namespace app::entry_select
