#pragma once

#include "platform/display/shapes.h"

// What editing tools are drawn with. All of it keeps its size on the screen.
namespace app::tool_shapes {

// A rectangle drawn by an effect, which is told its size.
platform::Ref<platform::Rect> add(platform::Group* parent, const char* effect, const char* color,
                                  platform::Point middle, double width, double height);
void resize(platform::Rect* shape, platform::Point middle, double width, double height);

// The square of a handle and the disc of a knob.
void addHandle(platform::Group* parent, platform::Point middle = {});
void addKnob(platform::Group* parent, double x);

// Unseen; the larger, the easier a finger finds it.
void addTouchArea(platform::Group* parent, platform::Point middle, double width = 128, double height = 128);

}  // namespace app::tool_shapes
