#pragma once

#include <vector>

#include "app/ui/scene_build/pages/preview_page.h"

// The machines that may run behind a screen.
namespace app::background_machine_list {

const std::vector<PreviewPage::Entry>& home();  // empty when the game brings none

}  // namespace app::background_machine_list
