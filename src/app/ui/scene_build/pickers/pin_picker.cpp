#include "app/ui/scene_build/pickers/pin_picker.h"

#include "lib/screen.h"

namespace app {

void PinPicker::initialize(const std::vector<PartRecord>& rows) {
    BasePicker::initialize(rows);
    bool fits = isPhone ? view->height() < lib::screen::RH : view->width() < lib::screen::RW;
    if (fits) picker()->setListScrollable(false);
}

}  // namespace app
