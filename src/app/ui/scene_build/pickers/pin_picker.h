#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

// A picker with wide gaps. It scrolls only when its cells need more room than there is.
class PinPicker : public BasePicker {
public:
    explicit PinPicker(Options options)
        : BasePicker(std::move(options),
                     {.padding = {80, 80}, .paddingOnPhones = {100, 80}, .gap = 64, .gapOnPhones = 48}) {}
    void initialize(const std::vector<PartRecord>& rows) override;
};

}  // namespace app
