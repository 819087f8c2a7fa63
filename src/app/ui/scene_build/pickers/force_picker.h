#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

// The plain picker. Its last cell can be scrolled beside the panel of materials.
class ForcePicker : public BasePicker {
public:
    explicit ForcePicker(Options options)
        : BasePicker(std::move(options), {.padding = {80, besidePanel}, .paddingOnPhones = {100, 80}}) {}
};

}  // namespace app
