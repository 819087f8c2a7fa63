#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

// The plain picker.
class ForcePicker : public BasePicker {
public:
    explicit ForcePicker(Options options)
        : BasePicker(std::move(options), {.padding = {80, 80}, .paddingOnPhones = {100, 80}}) {}
};

}  // namespace app
