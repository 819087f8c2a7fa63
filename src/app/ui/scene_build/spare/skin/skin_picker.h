#pragma once

#include "app/ui/scene_build/pickers/beam_picker.h"

namespace app {

// A strip of skins that begins with the scissors and the pin that holds skins.
class SkinPicker : public BeamPicker {
public:
    explicit SkinPicker(Options options)
        : BeamPicker(std::move(options), Strip{.padding = {0, 400}, .paddingOnPhones = {0, 400}}) {}
    void initialize(const std::vector<PartRecord>& rows) override;
};

}  // namespace app
