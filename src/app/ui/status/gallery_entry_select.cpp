#include "app/ui/status/gallery_entry_select.h"

#include "app/ui/scene_build/records/creation.h"
#include "lib/collections/helper.h"
#include "lib/system/app_config.h"

namespace app::gallery_entry_select {

platform::Ref<EntryPopup> create(MyScene& scene, Options options) {
    const std::string folder = "/scene/gallery/entry_select", courses = "/scene/select/entry_select";
    EntryPopup::Options popup{.folder = folder};
    popup.choices = {{"edit", folder + "/edit.png", std::move(options.onEdit)},
                     {"clone", folder + "/clone_edit.png", std::move(options.onCloneEdit)}};
    if (lib::appConfig().testMode)
        popup.makersChoices = {{"learn", courses + "/learn.png", std::move(options.onTutorial1)},
                               {"copy", courses + "/copy.png", std::move(options.onTutorial2)},
                               {"free", courses + "/free.png", std::move(options.onTutorial3)}};
    popup.onCancel = std::move(options.onCancel);
    return platform::make<EntryPopup>(scene, popup);
}

platform::Ref<EntryPopup> create(MyScene& scene, const std::string& name,
                                 const std::function<void(const SceneData&)>& open) {
    constexpr int nameLength = 12;
    const std::string file = "data/" + name + "/data.json";
    if (!Creation::load(file, platform::Folder::documents)) return nullptr;
    auto play = [=](CourseMode mode) {
        return [=] { open(CourseData{name, mode, file, platform::Folder::documents}); };
    };
    return create(scene, {.onEdit = [=] { open(SavedCreation{file}); },
                          .onCloneEdit = [=] { open(SavedCreation{file, "data/" + lib::getUID(nameLength)}); },
                          .onTutorial1 = play(CourseMode::strict),
                          .onTutorial2 = play(CourseMode::free),
                          .onTutorial3 = play(CourseMode::totallyFree)});
}

}  // namespace app::gallery_entry_select
