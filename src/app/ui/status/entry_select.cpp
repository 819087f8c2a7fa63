#include "app/ui/status/entry_select.h"

namespace app::entry_select {

platform::Ref<EntryPopup> create(MyScene& scene, Options options) {
    const std::string folder = "/scene/select/entry_select";
    return platform::make<EntryPopup>(
        scene, EntryPopup::Options{
                   .folder = folder,
                   .narrower = 200,
                   .dimming = 0.75,
                   .choices = {{"learn", folder + "/learn.png", std::move(options.onTutorial1)},
                               {"copy", folder + "/copy.png", std::move(options.onTutorial2), options.isFreeModeEnabled}},
                   .onCancel = std::move(options.onCancel)});
}

}  // namespace app::entry_select
