#pragma once

#include "app/ui/scene_build/base_picker.h"

namespace app {

// A picker that can hold some cells in place ahead of those that scroll.
class BeamPicker : public BasePicker {
public:
    struct Extra {
        std::vector<PartRecord> extraElems;  // stay in place
        double pickerOffset = 0;             // room for them
    };
    explicit BeamPicker(Options options, Extra extra = {});
    void initialize(const std::vector<PartRecord>& rows) override;

private:
    Extra extra;
    platform::Ref<platform::Group> fixedView;
};

}  // namespace app
