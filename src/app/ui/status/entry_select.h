#pragma once

#include "app/ui/status/entry_popup.h"

// Asks how to open a course.
namespace app::entry_select {

struct Options {
    bool isFreeModeEnabled = false;
    std::function<void()> onTutorial1;  // learn it piece by piece
    std::function<void()> onTutorial2;  // build it freely from its pieces
    std::function<void()> onCancel = {};
};
platform::Ref<EntryPopup> create(MyScene& scene, Options options);

}  // namespace app::entry_select
