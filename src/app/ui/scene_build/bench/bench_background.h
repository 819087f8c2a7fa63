#pragma once

#include <memory>

#include "platform/display/shapes.h"

namespace app {

class MovingBackground;
struct BenchTheme;

// The picture behind a bench. It is there twice, once for building and once for playing, at the very back of the
// screen.
class BenchBackground : public platform::Group {
public:
    BenchBackground();
    void show(const BenchTheme& theme);
    static void loadAhead(const BenchTheme& theme);  // large pictures, for who is about to show it

protected:
    ~BenchBackground() override;

private:
    platform::Ref<platform::Rect> base;  // covers the screen
    std::unique_ptr<MovingBackground> bgMgr;
};

}  // namespace app
