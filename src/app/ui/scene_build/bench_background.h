#pragma once

#include "platform/shapes.h"

namespace app {

struct BenchTheme;

// The picture behind a bench. It is there twice, once for building and once for playing, at the very back of the screen.
class BenchBackground : public platform::Group {
public:
    BenchBackground();
    void show(const BenchTheme& theme);

private:
    platform::Ref<platform::Rect> base;  // covers the screen
};

}  // namespace app
