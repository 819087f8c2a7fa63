#pragma once

#include <string>

#include "platform/display/shapes.h"

namespace app {

// A picture that is one rectangle of a larger one. Both must be listed pictures. A frame without a size gets that of the
// listed picture `imageName`, wherever in the sheet it is.
class SpriteCut : public platform::Rect {
public:
    SpriteCut(const std::string& sheetPath, const std::string& imageName, platform::Frame frame);
    platform::Ref<platform::Rect> clone() const;
};

}  // namespace app
