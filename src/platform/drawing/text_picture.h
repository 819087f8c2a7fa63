#pragma once

#include "platform/display/shapes.h"

namespace platform {

// The box of a text from its upper left corner, as it takes part in layouts.
struct TextSize {
    double width = 0;
    double height = 0;
};
TextSize measureText(const std::string& text, const TextOptions& options);
// Where a caret before this byte stands, from the upper left corner.
Point caretPosition(const std::string& text, const TextOptions& options, std::size_t byte);

// A text as a picture with so many pixels a unit. `box` is where it lies relative to the text's upper left corner;
// letters may reach beyond the text's size.
struct TextPicture {
    Ref<Texture> texture;
    Bounds box;
    double density = 0;
    bool isColored = false;  // holds its colours itself; otherwise it is white, to be tinted
};
// Texts that look the same share a picture. The texture is empty for a text without anything to see.
TextPicture drawText(const std::string& text, const TextOptions& options, double density, Color color);

}  // namespace platform
