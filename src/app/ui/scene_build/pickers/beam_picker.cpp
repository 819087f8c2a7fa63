#include "app/ui/scene_build/pickers/beam_picker.h"

#include "lib/screen.h"
#include "lib/ui/component/horizontal_drag.h"
#include "lib/ui/component/vertical_drag.h"

namespace app {

namespace {

constexpr double edgeMargin = 16;

lib::Padding paddingOf(const BeamPicker::FixedCells& fixed, double leading, double trailing) {
    return {fixed.extraElems.empty() ? leading : 0, trailing + fixed.pickerOffset};
}

}  // namespace

BeamPicker::BeamPicker(Options options, FixedCells fixed)
    : BasePicker(std::move(options),
                 {.padding = paddingOf(fixed, 80, besidePanel), .paddingOnPhones = paddingOf(fixed, 100, 80)}),
      fixed(std::move(fixed)) {}

void BeamPicker::initialize(const std::vector<PartRecord>& rows) {
    auto fixedView = platform::make<platform::Group>();
    for (const PartRecord& row : fixed.extraElems) addCell(row, fixedView);
    BasePicker::initialize(rows);

    if (isPhone) {
        picker()->translate(0, fixed.pickerOffset);
        fixedView->setPosition(0, edgeMargin - lib::screen::RH / 2);
    } else {
        picker()->translate(fixed.pickerOffset, 0);
        fixedView->setPosition(edgeMargin - lib::screen::RW / 2, 0);
    }
    insert(fixedView);
    // The list does not know these cells; what is pulled out of them is made by it all the same.
    for (int i = 0; i < fixedView->numChildren(); ++i) {
        Cell* cell = fixedView->child(i);
        auto pullOut = [this, cell](platform::TouchEvent& event) {
            return picker()->createNewItem(cell, event) != nullptr;
        };
        const lib::PullOut::Params params{.onDragUp = pullOut, .isStripFixed = [] { return true; }};
        if (isPhone) lib::Component::add<lib::VerticalDrag>(cell, params);
        else lib::Component::add<lib::HorizontalDrag>(cell, params);
    }
}

}  // namespace app
