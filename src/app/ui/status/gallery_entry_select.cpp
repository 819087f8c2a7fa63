#include "app/ui/status/gallery_entry_select.h"

namespace app::gallery_entry_select {

platform::Ref<EntryPopup> create(MyScene& scene, Options options) {
    const std::string folder = "/scene/gallery/entry_select";
    return platform::make<EntryPopup>(
        scene, EntryPopup::Options{.folder = folder,
                                   .choices = {{"edit", folder + "/edit.png", std::move(options.onEdit)},
                                               {"clone", folder + "/clone_edit.png", std::move(options.onCloneEdit)}},
                                   .onCancel = std::move(options.onCancel)});
}

}  // namespace app::gallery_entry_select
