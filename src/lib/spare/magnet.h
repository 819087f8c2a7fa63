#pragma once

#include <string>

#include "platform/display/display.h"

// Puts an object at an edge, into a corner or into the middle: magnet::topRight(button, 20, 30). Of the object given for
// it, else of its parent, or of the visible screen for what lies directly on the stage or on the present screen's view.
//
// Margins lead away from the edge; in the middle they lead to the right and down. Of two, the first belongs to the edge
// that the name tells first; of a single edge only the first counts.
namespace lib::magnet {
using platform::DisplayObject;

enum class Side { none, start, middle, end };  // start: left or top

struct Place {
    Side across, down;
    bool isDownFirst;  // whose margin the first one is
    void operator()(DisplayObject* object, double first = 0, double second = 0,
                    const DisplayObject* reference = nullptr) const;
};
inline constexpr Place top{Side::none, Side::start, true}, bottom{Side::none, Side::end, true},
    left{Side::start, Side::none, false}, right{Side::end, Side::none, false}, center{Side::middle, Side::middle, false},
    topLeft{Side::start, Side::start, true}, topRight{Side::end, Side::start, true},
    bottomLeft{Side::start, Side::end, true}, bottomRight{Side::end, Side::end, true},
    topCenter{Side::middle, Side::start, true}, bottomCenter{Side::middle, Side::end, true},
    centerLeft{Side::start, Side::middle, true}, centerRight{Side::end, Side::middle, true};

// The place of this name. Throws std::invalid_argument when there is none.
void alignTo(const std::string& name, DisplayObject* object, double first = 0, double second = 0,
             const DisplayObject* reference = nullptr);

// Makes it as large as what it is aligned to, but for the margins.
void snapToParent(DisplayObject* object, double top = 0, double right = 0, double bottom = 0, double left = 0,
                  const DisplayObject* reference = nullptr);

double getPercentX(double percent);  // of the visible width
double getPercentY(double percent);

}  // namespace lib::magnet
