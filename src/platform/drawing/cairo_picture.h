#pragma once

#include <cairo/cairo.h>

#include <cstdint>
#include <functional>
#include <vector>

#include "platform/drawing/texture.h"

namespace platform {

// The pixels of a cairo picture as premultiplied RGBA, top row first.
std::vector<std::uint8_t> toRgba(cairo_surface_t* surface, int width, int height);

// A picture of this size in units, drawn in units. nullptr when it can't be made.
Ref<Texture> drawPicture(double width, double height, double pixelsPerUnit, const std::function<void(cairo_t*)>& draw);

}  // namespace platform
