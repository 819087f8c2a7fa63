#pragma once

#include <memory>

#include "platform/json.h"
#include "platform/shapes.h"

namespace app {

class MovingBackground;
struct BenchTheme;

// The picture behind a bench. It is there twice, once for building and once for playing, at the very back of the screen.
class BenchBackground : public platform::Group {
public:
    BenchBackground();
    void show(const BenchTheme& theme);

protected:
    ~BenchBackground() override;

private:
    platform::Ref<platform::Rect> base;  // covers the screen
    std::unique_ptr<MovingBackground> bgMgr;
    platform::Json shown;  // a landscape or sky that is asked for again goes on as it is
};

}  // namespace app
