#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

class CourseWorkBench;

// The strip of a course. Every piece is there once: when it lies on the machine its cell is gone, when it is thrown
// away the cell comes back.
class CourseStrip : public BasePicker {
public:
    void initialize(const std::vector<PartRecord>& rows) override;

protected:
    CourseStrip(Options options, CourseWorkBench& bench, const Strip& strip);
    platform::Ref<Item> onNewItem(Cell* cell) override;

    struct Piece {
        PickerCell* cell;
        double length;                     // along the strip
        platform::Weak<parts::Base> part;  // made from it, while there is one
    };
    virtual void arrange() = 0;  // a cell has come or gone
    void showOrHide(const PickerCell* cell, bool show);
    const PickerCell* tiedCell(const parts::Base* part) const;
    void slide(const Piece& piece, double x);

    CourseWorkBench& bench;
    std::vector<Piece> pieces;
    double start = 0;  // where the first cell begins
};

// One piece after the other, as they follow in the course. A piece stays when it is dropped onto its own outline.
class CourseElemPicker : public CourseStrip {
public:
    CourseElemPicker(Options options, CourseWorkBench& bench);
    void onDragBegan(Item* part, platform::TouchEvent& event) override;

protected:
    void arrange() override;
    void drop(parts::Base* part, const platform::Json& before) override;
};

// All pieces at once. They may lie anywhere in the course's region.
class CourseElemPicker2 : public CourseStrip {
public:
    CourseElemPicker2(Options options, CourseWorkBench& bench);
    void onDragMoved(Item* part, platform::TouchEvent& event) override;
    bool checkTargetInWorkarea(const parts::Base* part) const override;
    bool checkIsTargetNotInside(const parts::Base* part) const override;

protected:
    void arrange() override;
    void drop(parts::Base* part, const platform::Json& before) override;
};

}  // namespace app
