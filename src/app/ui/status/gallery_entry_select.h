#pragma once

#include "app/model/scene_info.h"
#include "app/ui/status/entry_popup.h"

// Asks how to open a creation.
namespace app::gallery_entry_select {

struct Options {
    std::function<void()> onEdit;       // go on with it
    std::function<void()> onCloneEdit;  // go on with a copy
    std::function<void()> onCancel = {};
    // For the makers: run it as a course, to be rebuilt, to be built from its pieces, or with anything.
    std::function<void()> onTutorial1 = {}, onTutorial2 = {}, onTutorial3 = {};
};
platform::Ref<EntryPopup> create(MyScene& scene, Options options);
// For the player's creation in "data/NAME". nullptr when it can't be read.
platform::Ref<EntryPopup> create(MyScene& scene, const std::string& name,
                                 const std::function<void(const SceneData&)>& open);

}  // namespace app::gallery_entry_select
