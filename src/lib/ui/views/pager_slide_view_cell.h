#pragma once

#include "platform/display/display.h"

namespace lib {

// Where one record of a paged grid lies, and what shows it.
struct PagerSlideViewCell {
    int index = 0;  // over the whole grid, from 0, row by row and page after page
    double x = 0;   // centre in the page layer, page offset included
    double y = 0;
    double width = 0;
    double height = 0;
    platform::Ref<platform::DisplayObject> displayObject;

    void clearDisplayObject();
};

}  // namespace lib
