#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

// The shells for a launcher, as small pictures of the real parts. One is chosen by pulling it out of the strip.
class MarbleLauncherPicker : public BasePicker {
public:
    // `page` holds what is pulled out, above everything on it.
    MarbleLauncherPicker(MachineManager& machineMgr, platform::Group* page);

    void initialize(const std::vector<PartRecord>& rows) override;

    // Once the strip has its place: cells that leave room on the screen gather in its middle.
    void autoFitPosition();

    std::function<void(const parts::Base& part)> onLauncherSelected;  // it was let go; it is gone afterwards

protected:
    double iconScale() const override;
    platform::Ref<Item> onNewItem(Cell* cell) override;
    bool drag(Item* item, platform::TouchEvent& event) override { return PickerView::drag(item, event); }
    void onDragBegan(Item* item, platform::TouchEvent& event) override;
    void onDragMoved(Item* item, platform::TouchEvent& event) override {}
    void onDragEnded(Item* item, platform::TouchEvent& event) override;
};

// No shell at all, two round ones, and those that come with the courses.
const std::vector<PartRecord>& launcherList();

}  // namespace app
