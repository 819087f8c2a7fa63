#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

// A picker that can hold some cells in place ahead of those that scroll.
class BeamPicker : public BasePicker {
public:
    struct FixedCells {
        std::vector<PartRecord> extraElems;
        double pickerOffset = 0;  // the room that they take along the strip
    };
    explicit BeamPicker(Options options) : BeamPicker(std::move(options), FixedCells()) {}
    BeamPicker(Options options, FixedCells fixed);
    void initialize(const std::vector<PartRecord>& rows) override;

protected:
    BeamPicker(Options options, const Strip& strip) : BasePicker(std::move(options), strip) {}

private:
    FixedCells fixed;
};

}  // namespace app
