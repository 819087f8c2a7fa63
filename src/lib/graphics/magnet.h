#pragma once

#include <string>

#include "platform/display/display.h"

// Puts an object at an edge, into a corner or into the middle: of the object given for it, else of its parent, or of the
// visible screen for what lies directly on the stage or on the present screen's view.
//
// Margins lead away from the edge; in the middle they lead to the right and down. Of two, the first belongs to the edge
// that the name tells first.
namespace lib::magnet {
using platform::DisplayObject;

enum class Side { none, start, middle, end };  // start: left or top
struct Place {
    Side across = Side::none, down = Side::none;
};
void align(DisplayObject* object, Place place, platform::Point margins, const DisplayObject* reference = nullptr);

inline void top(DisplayObject* object, double margin = 0, const DisplayObject* reference = nullptr) {
    align(object, {Side::none, Side::start}, {0, margin}, reference);
}
inline void right(DisplayObject* object, double margin = 0, const DisplayObject* reference = nullptr) {
    align(object, {Side::end, Side::none}, {margin, 0}, reference);
}
inline void bottom(DisplayObject* object, double margin = 0, const DisplayObject* reference = nullptr) {
    align(object, {Side::none, Side::end}, {0, margin}, reference);
}
inline void left(DisplayObject* object, double margin = 0, const DisplayObject* reference = nullptr) {
    align(object, {Side::start, Side::none}, {margin, 0}, reference);
}
inline void center(DisplayObject* object, double dx = 0, double dy = 0, const DisplayObject* reference = nullptr) {
    align(object, {Side::middle, Side::middle}, {dx, dy}, reference);
}

// By its name: those above, "topLeft", "topRight", "bottomLeft", "bottomRight", "topCenter", "centerRight",
// "bottomCenter" and "centerLeft". Throws std::invalid_argument for any other.
void alignTo(const std::string& name, DisplayObject* object, double first = 0, double second = 0,
             const DisplayObject* reference = nullptr);

inline void topLeft(DisplayObject* object, double top = 0, double left = 0, const DisplayObject* reference = nullptr) {
    alignTo("topLeft", object, top, left, reference);
}
inline void topRight(DisplayObject* object, double top = 0, double right = 0, const DisplayObject* reference = nullptr) {
    alignTo("topRight", object, top, right, reference);
}
inline void bottomLeft(DisplayObject* object, double bottom = 0, double left = 0,
                       const DisplayObject* reference = nullptr) {
    alignTo("bottomLeft", object, bottom, left, reference);
}
inline void bottomRight(DisplayObject* object, double bottom = 0, double right = 0,
                        const DisplayObject* reference = nullptr) {
    alignTo("bottomRight", object, bottom, right, reference);
}
inline void topCenter(DisplayObject* object, double top = 0, double dx = 0, const DisplayObject* reference = nullptr) {
    alignTo("topCenter", object, top, dx, reference);
}
inline void centerRight(DisplayObject* object, double dy = 0, double right = 0,
                        const DisplayObject* reference = nullptr) {
    alignTo("centerRight", object, dy, right, reference);
}
inline void bottomCenter(DisplayObject* object, double bottom = 0, double dx = 0,
                         const DisplayObject* reference = nullptr) {
    alignTo("bottomCenter", object, bottom, dx, reference);
}
inline void centerLeft(DisplayObject* object, double dy = 0, double left = 0, const DisplayObject* reference = nullptr) {
    alignTo("centerLeft", object, dy, left, reference);
}

// Makes it as large as what it is aligned to, but for the margins.
void snapToParent(DisplayObject* object, double top = 0, double right = 0, double bottom = 0, double left = 0,
                  const DisplayObject* reference = nullptr);

double getPercentX(double percent);  // of the visible width
double getPercentY(double percent);

}  // namespace lib::magnet
