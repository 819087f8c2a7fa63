#pragma once

#include "app/ui/scene_build/pickers/base_picker.h"

namespace app {

// The strip of a course. Every piece is there once: when it lies on the machine its cell is gone, when it is thrown
// away the cell comes back.
class CourseStrip : public BasePicker {
public:
    void initialize(const std::vector<PartRecord>& rows) override;
    virtual void onPlaced(const parts::Base* part) = 0;  // it lies on the machine
    void onSystemResume();  // for the pieces that are drawn at run time

protected:
    using BasePicker::BasePicker;
    platform::Ref<Item> onNewItem(Cell* cell) override;

    struct Piece {
        PickerCell* cell;
        double length;                     // along the strip
        platform::Weak<parts::Base> part;  // made from it, while there is one
        bool isPlaced = false;
    };
    virtual void arrange() = 0;  // a cell has come or gone
    void showOrHide(const PickerCell* cell, bool show);
    Piece* pieceOf(const parts::Base* part);
    void slide(const Piece& piece, double x);

    std::vector<Piece> pieces;
    double start = 0;  // where the first cell begins
};

// One piece after the other, as they follow in the course.
class CourseElemPicker : public CourseStrip {
public:
    explicit CourseElemPicker(Options options);
    void onPlaced(const parts::Base* part) override;

protected:
    void arrange() override;
};

// All pieces at once.
class CourseElemPicker2 : public CourseStrip {
public:
    explicit CourseElemPicker2(Options options);
    void onPlaced(const parts::Base* part) override;

protected:
    void arrange() override;
};

}  // namespace app
